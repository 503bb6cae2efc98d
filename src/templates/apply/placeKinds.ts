import { useEditorSession } from "../../editor/video/useEditorSession.ts";
import { useValue } from "../../ui/useNotifier.ts";

/** What can be changed of a filled template. */
const placeKinds = ["clips", "audio", "text"] as const;

type PlaceKind = (typeof placeKinds)[number];

/** The kind whose places are in sight. */
export function useKind(): PlaceKind {
	const group = useValue(useEditorSession().toolbox.group);
	return placeKinds.find((kind) => kind === group) ?? "clips";
}
