/*
 * Makes up a face from whole sets and from single parts that take precedence over them. The panel
 * holds a chosen item and a strength for each section. When either changes, `show` puts together
 * the complete list of looks in the order of application and tries it as one `makeUp` retouch, so
 * a change in one section leaves the others on the face.
 */
import { useState } from "react";
import { makeUpItems } from "../../../../../content/makeUp/looks.ts";
import type { FoundFace } from "../../../../../engine/models/faces/findFaces.ts";
import type { MakeUpPart } from "../../../../../engine/photo/retouch/face/makeUp/makeUpParts.ts";
import { CatalogPanel } from "../../../../content/catalog/CatalogPanel.tsx";
import { itemId } from "../../../../content/catalog/catalogItem.ts";
import { appStrings } from "../../../../l10n/appStrings.ts";
import { ValueNotifier } from "../../../../platform/notifier.ts";
import { Tabs } from "../../../../ui/components/Tabs.tsx";
import { PanelRows } from "../../../tools/PanelRows.tsx";
import { FacePicker } from "../../faces/FacePicker.tsx";
import type { PhotoTool } from "../../session/photoSession.ts";
import { usePhotoSession } from "../../usePhotoSession.ts";
import { useCatalogChoice } from "../useCatalogChoice.ts";

/** Make-up for a face: a whole one, or each part by itself. */
export const makeUp: PhotoTool = {
	name: "makeUp",
	icon: "makeup",
	remoteFlag: "is_facial",
	keepsOnLeave: true,
	Panel: () => <FacePicker>{(face) => <MakeUpPanel face={face} />}</FacePicker>,
};

type Section = keyof typeof makeUpItems;

/** In the order in which they are offered. */
const titles = {
	sets: "makeUpSets",
	lips: "lips",
	blush: "blush",
	eyeShadow: "eyeShadow",
	eyeliner: "eyeliner",
	eyelashes: "eyelashes",
	eyebrows: "eyebrows",
	contour: "contour",
	highlight: "highlighter",
} as const satisfies Record<Section, keyof typeof appStrings>;

/**
 * Keys come out in the order they are written in, so `titles` also decides the order of the tabs.
 */
const sections = Object.keys(titles) as Section[];

/** In the order in which it is put on. */
const order: readonly MakeUpPart[] = [
	"foundation",
	"contour",
	"blush",
	"highlight",
	"eyeShadow",
	"eyebrows",
	"lips",
	"eyeliner",
	"eyelashes",
];

/** Seen at the first look, and natural on most faces. */
const firstStrength = 70;

function MakeUpPanel({ face }: { face?: FoundFace }) {
	const session = usePhotoSession();
	const [section, setSection] = useState<Section>("sets");
	const [chosen, setChosen] = useState<Partial<Record<Section, string>>>({});
	// One strength a section, made once: whoever leaves a tab and comes back finds its slider as
	// it was.
	const [strengths] = useState(
		() =>
			new Map(sections.map((name) => [name, new ValueNotifier(firstStrength)])),
	);
	const choice = useCatalogChoice();
	const strengthOf = (name: Section) =>
		strengths.get(name) as ValueNotifier<number>;
	// A fresh choice is passed in as `worn`, because `chosen` still holds the old one until the
	// next render. The sliders change no choice and use the default.
	const show = (worn = chosen) => {
		if (!face) return;
		// With a set and a separate lipstick chosen, `lips` comes from the lips section at that
		// section's strength, and the other parts come from the set at the strength of `sets`.
		// Foundation has no section of its own, so it can come from a set only.
		const looks = order.flatMap((part) => {
			// What was chosen by itself takes the place of that part of the set.
			const name = part !== "foundation" && worn[part] ? part : "sets";
			const look = makeUpItems[name][worn[name] ?? ""]?.looks.find(
				(look) => look.part === part,
			);
			// A part drops out of the list when nothing is chosen for it, or when the chosen item
			// has no look for it.
			return look ? [{ look, value: strengthOf(name).value }] : [];
		});
		session.tryRetouch(
			looks.length > 0 && { kind: "makeUp", mesh: face.points, looks },
		);
	};
	const strength = strengthOf(section);
	const set = (to: number) => {
		// Comes before `show`, which reads the strengths from their notifiers.
		strength.value = to;
		show();
	};
	return (
		<PanelRows>
			<CatalogPanel
				key={section}
				choice={choice}
				label={appStrings[titles[section]]}
				path="packages/gui_editor/assets/makeup/config.json"
				sections={[section]}
				chosen={chosen[section]}
				onChoose={(item) => {
					// Clearing a single part stores undefined, and `show` then falls back to the
					// set for it. Clearing the set leaves the parts chosen by themselves.
					const worn = { ...chosen, [section]: item && itemId(item) };
					setChosen(worn);
					show(worn);
				}}
				strength={{ value: strength, onInput: set, onChange: set }}
			/>
			<Tabs
				label={appStrings.makeup}
				tabs={sections.map((id) => ({ id, label: appStrings[titles[id]] }))}
				selected={section}
				onSelect={setSection}
			/>
		</PanelRows>
	);
}
