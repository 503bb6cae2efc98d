/*
 * Starts the agent's server as a child process and drives it over stdio as an MCP client, judging
 * it by the text of its answers and the file it leaves. The tests share one connection and one
 * folder, which holds both the film to pick and what the app saves. A later test therefore begins
 * with the app as the one before left it.
 */
import { execFileSync } from "node:child_process";
import { mkdtempSync, readdirSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { Client } from "@modelcontextprotocol/sdk/client/index.js";
import { StdioClientTransport } from "@modelcontextprotocol/sdk/client/stdio.js";
import { afterAll, beforeAll, expect, test } from "vitest";
import { film } from "../../test/film.ts";

// An agent that knows nothing of the app but its tools.

const files = mkdtempSync(join(tmpdir(), "klipora-agent-test-"));
const client = new Client({ name: "test", version: "1" });

beforeAll(async () => {
	// One extra loop doubles the film's length, and copying the streams spares encoding them
	// again.
	const twice = ["-v", "error", "-stream_loop", "1", "-i", film, "-c", "copy"];
	execFileSync("ffmpeg", [...twice, join(files, "holiday.mp4")]);
	// Stdout carries the protocol, so npm must print nothing of its own there.
	const args = ["run", "--silent", "agent", "--", "--files", files];
	await client.connect(new StdioClientTransport({ command: "npm", args }));
});

afterAll(async () => {
	await client.close();
	rmSync(files, { recursive: true });
});

async function call(
	name: string,
	input: Record<string, unknown> = {},
): Promise<string> {
	const { content, isError } = await client.callTool({
		name,
		arguments: input,
	});
	const text = (content as { text?: string }[])
		.map(({ text }) => text)
		.join("\n");
	// A refusal becomes text too, so that tests can match it like any other answer.
	return isError ? `Error: ${text}` : text;
}

const tap = (control: string) => call("tap", { control });

test("an agent picks a film, cuts it, writes on it and saves it", {
	retry: 0,
}, async () => {
	await call("supply_test_media", { files: ["holiday.mp4"] });
	expect(await tap("Start Editing")).toMatch(
		/got holiday\.mp4\.\nOpened \/page_editor_init/,
	);
	await tap("Edit");
	expect(await tap("Split")).toContain("The app said: Move the playhead");
	await call("press_key", { key: "ArrowRight", times: 100 });
	expect(await tap("Split")).toMatch(/New on the screen:.*"Video, 00:04"/s);
	await tap("Delete");
	expect(await call("find_controls")).toContain('"Video, 00:04"');

	await call("press_key", { key: "ArrowLeft", times: 100 });
	// The empty row opens the tools for texts.
	await tap("Add Text");
	await tap("Add Text");
	await call("fill_in", { control: "Type your text", text: "Hello" });
	await tap("Apply");
	expect(await call("find_controls")).toContain('"Hello, 00:03"');

	await tap("Export");
	await tap("Export");
	// A plain file named "saved" keeps AgentPhone from making its folder there, so the first save
	// fails. Once the file is gone the same button works: one failure must not block later saves.
	writeFileSync(join(files, "saved"), "in the folder's place");
	expect(await tap("Save")).toContain("The app could not save ");
	rmSync(join(files, "saved"));
	// The film is there when the answer is.
	expect(await tap("Save")).toContain("The app saved ");
	const [name = ""] = readdirSync(join(files, "saved"));
	const facts = execFileSync("ffprobe", [
		...["-v", "error", "-show_entries", "format=duration:stream=codec_type"],
		...["-of", "csv=p=0", join(files, "saved", name)],
	]);
	// The streams are listed before the format, so the length comes last; 4.000000 passes, 4.1
	// does not.
	expect(`${facts}`).toMatch(/^video\naudio\n4\.0\d*\n$/);
});

test("what can't be done is answered with what to do instead", async () => {
	expect(await tap("Splt")).toContain("find_controls tells what is there");
	expect(await call("open_page", { page: "page_aichat" })).toContain(
		"The app has no screen for page_aichat",
	);
	const gone = { projectFolder: "projects/gone/", isVideo: true };
	expect(
		await call("open_page", { page: "page_editor_init", arguments: gone }),
	).toContain("Error: page_editor_init did not open as it should");
	expect(
		await call("supply_test_media", { files: ["../../etc/passwd"] }),
	).toContain("Error: That is no input");
	expect(await call("tap", { control: "e99999" })).toContain("is gone");
});

test("going back never leaves the app, and calls that come at once take their turns", {
	retry: 0,
}, async () => {
	// Goes back until that would leave the app, so the next taps start at home whatever was open
	// before.
	while (!(await call("go_back")).includes("opened again, at home"));
	// Both calls are sent before either is answered. Language is looked for on the screen that
	// Settings opens, so the second has to wait for the first.
	const [first, second] = await Promise.all([tap("Settings"), tap("Language")]);
	expect(first).toContain("Opened /page_settings");
	expect(second).toContain("Deutsch");
});
