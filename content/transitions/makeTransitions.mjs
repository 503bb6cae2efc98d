// Writes the transitions that come out of the "gl-transitions" collection:
// `node content/transitions/makeTransitions.mjs`.
import { readFileSync, writeFileSync } from "node:fs";
import { adaptTransition } from "./adapt.mjs";
import { transitionSections } from "./transitions.mjs";

const folder =
	"content/shipped/packages/gui_editor_video/assets/video_transitions/glsl";
const collection = JSON.parse(
	readFileSync("node_modules/gl-transitions/gl-transitions.json", "utf8"),
);

const transitions = Object.assign({}, ...Object.values(transitionSections));
for (const [id, { from, values }] of Object.entries(transitions)) {
	if (!from) continue;
	const found = collection.find(({ name }) => name === from);
	if (!found) throw new Error(`There is no transition "${from}".`);
	writeFileSync(`${folder}/${id}.glsl`, adaptTransition(found, values));
}
