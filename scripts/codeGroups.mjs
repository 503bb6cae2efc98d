import { join } from "node:path";
import { root } from "./install.mjs";

/** It has to be one file. */
const serviceWorker = ["src/platform/offline/serviceWorker.ts"];

const videoEditor = [
	"src/editor/video/EditorScreen.tsx",
	"src/home/picker/openEditorWith.ts",
];
const photoEditor = ["src/editor/photo/PhotoEditorScreen.tsx"];
/** They share a little with the editors, and come without them. */
const smallScreens = [
	"src/ai/background/BackgroundScreen.tsx",
	"src/ai/motion/MotionScreen.tsx",
	"src/templates/feed/BrowseScreen.tsx",
	"src/templates/profile/ProfileScreen.tsx",
];

/**
 * Puts what is fetched together into one file: each costs phones and servers much more than its
 * few lines. A group holds all that some screens import, without what an earlier one holds, so
 * that its modules run in the order in which they import each other.
 */
export function codeGroups() {
	let groupOf;
	const name = (id, modules) => {
		groupOf ??= sortModules(modules);
		return groupOf.get(id);
	};
	return {
		name: "code-groups",
		apply: "build",
		buildStart() {
			groupOf = undefined;
		},
		config: () => ({
			build: {
				rolldownOptions: {
					output: {
						codeSplitting: {
							groups: [{ name, includeDependenciesRecursively: false }],
						},
					},
				},
			},
		}),
	};
}

function sortModules(graph) {
	const allOf = (files) => {
		const found = new Set(files.map((file) => join(root, file)));
		for (const id of found)
			for (const imported of graph.getModuleInfo(id)?.importedIds ?? [])
				found.add(imported);
		return found;
	};
	const video = allOf(videoEditor);
	const photo = allOf(photoEditor);
	const groups = [
		[undefined, allOf(serviceWorker)],
		["index", ["\0rolldown/runtime.js", ...allOf(["index.html"])]],
		[
			"atHome",
			allOf([
				"src/account/SignUpPromptSheet.tsx",
				"src/home/projects/ProjectsPanel.tsx",
				"src/home/styles/StylesAtHome.tsx",
				"src/native/compositorEngine.ts",
			]),
		],
		["shared", video.intersection(allOf([...photoEditor, ...smallScreens]))],
		["videoEditor", video],
		["photoEditor", photo],
	];
	const groupOf = new Map();
	for (const [name, modules] of groups)
		for (const id of modules) if (!groupOf.has(id)) groupOf.set(id, name);
	return groupOf;
}
