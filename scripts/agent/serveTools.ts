import { randomBytes, timingSafeEqual } from "node:crypto";
import {
	createServer,
	type IncomingMessage,
	type ServerResponse,
} from "node:http";
import type { AddressInfo } from "node:net";
import { Server } from "@modelcontextprotocol/sdk/server/index.js";
import { StdioServerTransport } from "@modelcontextprotocol/sdk/server/stdio.js";
import { StreamableHTTPServerTransport } from "@modelcontextprotocol/sdk/server/streamableHttp.js";
import {
	CallToolRequestSchema,
	type CallToolResult,
	ListToolsRequestSchema,
} from "@modelcontextprotocol/sdk/types.js";
import { version } from "../../package.json";
import {
	failure,
	type Outcome,
	type ToolDescription,
} from "../../src/agent/toolTable.ts";
import { hideSecrets } from "../../src/console/hideSecrets.ts";
import { AgentPhone, type PhoneOptions } from "./agentPhone.ts";
import { handTools } from "./handTools.ts";

interface Options extends PhoneOptions {
	/** Serves by HTTP; without it, by standard input and output. */
	port?: number;
	/** Whoever used the tools has gone. */
	onEnd: () => void;
}

/** Opens the app in a browser of its own and serves its tools; gives what ends that. */
export async function serveTools({
	port,
	onEnd,
	...options
}: Options): Promise<() => Promise<void>> {
	const phone = new AgentPhone(options);
	await phone.open();
	const ofApp = await phone.inApp(() => agentPage.tools.list());
	const newServer = () => toolServer(phone, ofApp);
	if (port === undefined) {
		process.stdin.once("end", onEnd);
		await newServer().connect(new StdioServerTransport());
	} else await serveByHttp(newServer, port);
	return () => phone.close();
}

function toolServer(phone: AgentPhone, ofApp: ToolDescription[]): Server {
	const hands = handTools(phone);
	const server = new Server(
		{ name: "klipora", version },
		{
			capabilities: { tools: {} },
			instructions: `Klipora, an editor for films and photos, on a phone's screen. find_controls tells what is there, take_screenshot shows it. Files that the app asks for come from ${phone.files}: name them with supply_test_media before the tap that asks. What the app saves lies there, too, in "saved".`,
		},
	);
	server.setRequestHandler(ListToolsRequestSchema, async () => ({
		tools: [...hands.list(), ...ofApp],
	}));
	server.setRequestHandler(CallToolRequestSchema, async ({ params }) => {
		const { name, arguments: input } = params;
		const call = () =>
			hands.has(name) ? hands.call(name, input) : phone.callApp(name, input);
		return resultOf(await phone.inTurn(call).catch(failure));
	});
	return server;
}

function resultOf(outcome: Outcome): CallToolResult {
	const { text, data, picture, isError } = JSON.parse(
		JSON.stringify(outcome, (_, value) =>
			typeof value === "string" ? hideSecrets(value) : value,
		),
	) as Outcome;
	const content: CallToolResult["content"] = [{ type: "text", text }];
	// Some agents read only texts.
	if (data) content.push({ type: "text", text: JSON.stringify(data) });
	if (picture)
		content.push({ type: "image", data: picture, mimeType: "image/png" });
	return { content, structuredContent: data, isError };
}

/** Other programs of this machine may use the tools, too: whoever has the token. */
async function serveByHttp(
	newServer: () => Server,
	port: number,
): Promise<void> {
	const token = randomBytes(24).toString("base64url");
	const expected = Buffer.from(`Bearer ${token}`);
	const answer = async (request: IncomingMessage, response: ServerResponse) => {
		// Pages of other sites have no business here.
		if (request.headers.origin) return void response.writeHead(403).end();
		const given = Buffer.from(request.headers.authorization ?? "");
		if (given.length !== expected.length || !timingSafeEqual(given, expected))
			return void response.writeHead(401).end("The token is missing or wrong.");
		const server = newServer();
		const transport = new StreamableHTTPServerTransport();
		response.once("close", () => void server.close());
		await server.connect(transport);
		await transport.handleRequest(request, response);
	};
	const http = createServer((request, response) =>
		answer(request, response).catch((error) => {
			console.error(error);
			response.destroy();
		}),
	);
	http.listen(port, "127.0.0.1");
	await new Promise((listening) => http.once("listening", listening));
	const { port: taken } = http.address() as AddressInfo;
	console.error(`Tools: http://127.0.0.1:${taken}/\nToken: ${token}`);
}
