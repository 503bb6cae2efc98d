/*
 * Loads flows from files held in memory and checks what comes out: the screens and branch that are
 * read, the mistakes that are refused, the media that are named, the texts for a language. Version
 * comparison is checked here too. The source's read looks paths up in a plain object, so no flow
 * needs a disk or a network.
 */
import { expect, test } from "vitest";
import { isAppVersionBelow } from "../../../protocol/appVersion.ts";
import { remoteUiTexts } from "./flowTexts.ts";
import { loadFlowFromSource, mediaOf } from "./remoteFlow.ts";

const screen = (more = "") => `widget root = AppText(text: "${more}");`;

const load = (files: Record<string, string>, name = "n", isRemote = true) =>
	loadFlowFromSource(
		{
			folderOf: (flow) => `remote_ui/${flow}/`,
			read: async (path) => {
				// Files are keyed by their name within the folder: remote_ui/n/a.rfwtxt is found
				// as a.rfwtxt. One that is not there rejects, like a failed read.
				const text = files[path.replace("remote_ui/n/", "")];
				if (text === undefined) throw new Error(`There is no ${path}`);
				return text;
			},
			isRemote,
		},
		name,
	);

/**
 * Each screen holds its own name as text, so the results show which file was read and in what
 * order.
 */
const flow = (document: object, screens = ["a", "b", "c"]) => ({
	"n.json": JSON.stringify(document),
	...Object.fromEntries(
		screens.map((name) => [`${name}.rfwtxt`, screen(name)]),
	),
});

test("a flow is one screen, or a document of several with a branch", async () => {
	expect(await load({ "n.rfwtxt": screen() })).toMatchObject({
		screens: [screen()],
		progressHeader: true,
		bundle: false,
	});
	const full = flow({
		screens: ["a", "b"],
		progressHeader: false,
		minAppVersion: "2.0",
		branch: { after: "a", screens: ["c"] },
	});
	expect(await load({ ...full, "n.copy.json": '{"title":"Hi"}' })).toEqual({
		name: "n",
		screens: [screen("a"), screen("b")],
		copy: { title: "Hi" },
		branch: { afterIndex: 0, screens: [screen("c")] },
		progressHeader: false,
		minAppVersion: "2.0",
		bundle: false,
	});
	// A branch that is a list counts as none, where a map with a wrong "after" is refused.
	expect(
		(await load(flow({ screens: ["a"], branch: ["c"] }))).branch,
	).toBeUndefined();
});

const lost = { screens: ["a"], branch: { after: "x", screens: ["b"] } };

// Rows are a title, the files and what the error must say. In "widget root = ;" the semicolon is
// the 15th character, hence column 15. The list [".."] becomes the text ".." before its name is
// checked.
test.each([
	["no files", {}, /There is no/],
	["no JSON", { "n.json": "{" }, /JSON/],
	[
		"screens whose texts can't be read",
		{
			"n.rfwtxt": "widget root = AppText(text: data.t.title);",
			"n.copy.json": '{ "title: "Hello" }',
		},
		/lacks its texts/,
	],
	["a list", { "n.json": "[]" }, /must be a map/],
	["no screens", flow({}), /"screens" is missing/],
	["a screen that is not there", flow({ screens: ["z"] }), /There is no/],
	[
		"a branch after nothing",
		flow(lost),
		/^rfw flow "n": branch.after must name a screen in "screens"$/,
	],
	[
		"a screen with a mistake",
		{ "n.rfwtxt": "widget root = ;" },
		/Line 1, column 15/,
	],
	[
		"a screen elsewhere",
		flow({ screens: ["../../profiles/a"] }),
		/is no screen/,
	],
	["a screen in a folder", flow({ screens: ["a/b"] }), /is no screen/],
	["a screen that is a number", flow({ screens: [[".."]] }), /is no screen/],
])("%s is no flow", async (_, files, problem) => {
	await expect(load(files)).rejects.toThrow(problem);
});

test("a flow has a plain name; shipped screens are only read when they are shown", async () => {
	await expect(load({}, "../n")).rejects.toThrow(/is no name/);
	// Refused from a remote source; with isRemote false the text is not checked while loading.
	const broken = { "n.rfwtxt": "widget root = ;" };
	expect((await load(broken, "n", false)).screens).toHaveLength(1);
});

test("media are fetched once each, and none from elsewhere", async () => {
	const text = screen(
		"remote_ui/n/a.webp remote_ui/n/a.webp remote_ui/n/b.mp4 remote_ui/../profiles/x remote_ui/./y",
	);
	// The repeated path comes once; the last two match the pattern but are no plain paths.
	expect(mediaOf(await load({ "n.rfwtxt": text }))).toEqual([
		"remote_ui/n/a.webp",
		"remote_ui/n/b.mp4",
	]);
});

test("texts come in the language, in English, or by their key", () => {
	const copy = {
		both: { en: "Next", pt: "Seguinte" },
		all: "OK",
		odd: { fr: 3, en: "Odd" },
		none: 5,
	};
	const inLanguage = (language: string) => remoteUiTexts(copy, language).t;
	for (const language of ["pt", "pt-BR", "pt_BR"])
		expect(inLanguage(language)?.both).toBe("Seguinte");
	// For odd, fr is found first, and as 3 is no text the key is used, without going on to
	// English.
	expect(inLanguage("fr")).toEqual({
		both: "Next",
		all: "OK",
		odd: "odd",
		none: "none",
	});
	expect(remoteUiTexts(undefined, "en")).toEqual({});
});

// Build numbers decide between 1.4.0+120 and 1.4.0+121, but 1.4 without one is met by 1.4.0+120.
test.each([
	["1.2", "1.2.0+0", false],
	["1.4.0+120", "1.4.0+121", true],
	["1.4.0+120", "1.5", true],
	["1.4.0+120", "1.4", false],
	["1.2.x", "9.0", false],
	["2.0.0-beta+7", "2.0.0+8", true],
	[undefined, "9.0", false],
])("%s before %s: %s", (version, least, isBelow) => {
	expect(isAppVersionBelow(version, least)).toBe(isBelow);
});
