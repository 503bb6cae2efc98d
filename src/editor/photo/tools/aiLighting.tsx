import { useEffect, useRef, useState } from "react";
import { presets } from "../../../../content/presets/lighting/presets.ts";
import type { FoundFace } from "../../../../engine/models/faces/findFaces.ts";
import type { LightPlan } from "../../../../engine/photo/retouch/light/lightPlan.ts";
import { isUnderSky } from "../../../../engine/photo/retouch/light/underSky.ts";
import { CatalogPanel } from "../../../content/catalog/CatalogPanel.tsx";
import { itemId } from "../../../content/catalog/catalogItem.ts";
import { appStrings } from "../../../l10n/appStrings.ts";
import { logError } from "../../../platform/log/appLog.ts";
import { ValueNotifier } from "../../../platform/notifier.ts";
import { facesOf } from "../faces/facesOf.ts";
import { SubjectTabs } from "../mask/SubjectTabs.tsx";
import { Subject } from "../mask/subject.ts";
import type { PhotoTool } from "../session/photoSession.ts";
import { usePhotoSession } from "../usePhotoSession.ts";

/** Lights a photo anew: by a window, by candles, in neon. */
export const aiLighting: PhotoTool = {
	name: "aiLighting",
	icon: "facelight",
	remoteFlag: "is_ai_lighting",
	Panel: LightingPanel,
};

const lights: Readonly<Record<string, { retouch: LightPlan }>> =
	presets.lighting;

/**
 * They suit whatever a photo shows, and stand there at once. Lamps only suit people, and
 * outshine no sky: they follow behind them when faces have been found.
 */
const lightsOfTheDay: ReadonlySet<string | undefined> = new Set<
	keyof typeof presets.lighting
>(["goldenHour", "sunset"]);

function LightingPanel() {
	const session = usePhotoSession();
	const [chosen, setChosen] = useState<string>();
	const plan = useRef<LightPlan>(undefined);
	const faces = useRef<readonly FoundFace[]>([]);
	const [{ strength, subject }] = useState(() => {
		const strength = new ValueNotifier(100);
		const subject = new Subject(
			session,
			(mask) =>
				plan.current && {
					kind: "relight",
					mask,
					faces: faces.current.map(({ points }) => points),
					plan: plan.current,
					value: strength.value,
				},
			{ takesAll: true },
		);
		return { strength, subject };
	});
	const [takesLamps, setTakesLamps] = useState(false);
	useEffect(() => {
		let isOpen = true;
		const look = async () => {
			// Light follows the shape of faces, where there are some.
			faces.current = await facesOf(session);
			if (!faces.current.length) return;
			if (plan.current) subject.show();
			const photo = await session.picture();
			if (isOpen) setTakesLamps(!isUnderSky(photo));
			photo.close();
		};
		look().catch((error) => logError("No faces to be lit", error));
		return () => {
			isOpen = false;
		};
	}, [session, subject]);
	const set = (to: number) => {
		strength.value = to;
		subject.show();
	};
	return (
		<SubjectTabs
			subject={subject}
			title={appStrings.aiLighting}
			label={appStrings.light}
		>
			<CatalogPanel
				label={appStrings.aiLighting}
				path="packages/gui_editor/assets/lighting/config.json"
				found={(item) => takesLamps || lightsOfTheDay.has(itemId(item))}
				chosen={chosen}
				onChoose={(item) => {
					const id = item && itemId(item);
					plan.current = lights[id ?? ""]?.retouch;
					setChosen(id);
					subject.show();
				}}
				strength={{ value: strength, onInput: set, onChange: set }}
			/>
		</SubjectTabs>
	);
}
