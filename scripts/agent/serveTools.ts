import { randomBytes, timingSafeEqual } from "node:crypto";
import { createServer } from "node:http";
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
import type { Outcome } from "../../src/agent/toolTable.ts";
import { hideSecrets } from "../../src/console/hideSecrets.ts";
import { AgentPhone } from "./agentPhone.ts";
import { handTools } from "./handTools.ts";

interface Options {
	/** Where the app is served. */
	address: string;
	/** What the agent can pick lies here, and what the app saves. */
	files: string;
	/** Serves by HTTP; without it, by standard input and output. */
	port?: number;
	isShown: boolean;
	/** Whoever used the tools has gone. */
	onEnd: () => void;
}

/** Opens the app in a browser of its own and serves its tools; gives what ends that. */
export async function serveTools({
	address,
	files,
	port,
	isShown,
	onEnd,
}: Options): Promise<() => Promise<void>> {
	const phone = await AgentPhone.open(address, files, isShown);
	if (port === undefined) {
		process.stdin.once("end", onEnd);
		await toolServer(phone).connect(new StdioServerTransport());
	} else await serveByHttp(phone, port);
	return () => phone.close();
}

function toolServer(phone: AgentPhone): Server {
	const hands = handTools(phone);
	const server = new Server(
		{ name: "klipora", version },
		{
			capabilities: { tools: {} },
			instructions: `Klipora, an editor for films and photos, on a phone's screen. find_controls tells what is there, take_screenshot shows it. Files that the app asks for come from ${phone.files}: name them with supply_test_media before the tap that asks. What the app saves lies there, too, in "saved".`,
		},
	);
	server.setRequestHandler(ListToolsRequestSchema, async () => ({
		tools: [
			...hands.list(),
			...(await phone.inApp(() => agentPage.tools.list())),
		],
	}));
	server.setRequestHandler(CallToolRequestSchema, async ({ params }) => {
		const { name, arguments: input } = params;
		const outcome = hands.has(name)
			? await hands.call(name, input)
			: await phone.callApp(name, input);
		return resultOf(outcome);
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
async function serveByHttp(phone: AgentPhone, port: number): Promise<void> {
	const token = randomBytes(24).toString("base64url");
	const expected = Buffer.from(`Bearer ${token}`);
	const http = createServer(async (request, response) => {
		const given = Buffer.from(request.headers.authorization ?? "");
		if (given.length !== expected.length || !timingSafeEqual(given, expected)) {
			response.writeHead(401).end("The token is missing or wrong.");
			return;
		}
		const server = toolServer(phone);
		const transport = new StreamableHTTPServerTransport();
		response.once("close", () => void server.close());
		await server.connect(transport);
		await transport.handleRequest(request, response);
	});
	http.listen(port, "127.0.0.1");
	await new Promise((listening) => http.once("listening", listening));
	const { port: taken } = http.address() as AddressInfo;
	console.error(`Tools: http://127.0.0.1:${taken}/\nToken: ${token}`);
}
