import { type ReactNode, useMemo, useState } from "react";
import { appStrings } from "../../../../l10n/appStrings.ts";
import { ValueNotifier } from "../../../../platform/notifier.ts";
import { Button } from "../../../../ui/components/Button.tsx";
import { useValue } from "../../../../ui/useNotifier.ts";
import { MaskTools, type Taps } from "../../../photo/mask/MaskTools.tsx";
import { Mask } from "../../../photo/mask/mask.ts";
import type { Feature } from "../../../tools/feature.ts";
import { useEditorSession } from "../../useEditorSession.ts";
import { useClipRange } from "../useClipRange.tsx";
import { ClipInSight } from "./ClipInSight.tsx";
import styles from "./EraseFromFilm.module.css";
import { eraseFromClip } from "./eraseFromClip.ts";

interface EraseFromFilmProps {
	tool: Feature;
	title: string;
}

/** Lets the user select something in a clip's picture, and takes it away from a part of the clip. */
export function EraseFromFilm({ tool, title }: EraseFromFilmProps) {
	const session = useEditorSession();
	const { clip, range, slider } = useClipRange();
	const [place] = useState(() => new ValueNotifier<HTMLElement | null>(null));
	const [seen, setSeen] = useState<HTMLCanvasElement>();
	const mask = useMemo(
		() => seen && new Mask(seen, () => createImageBitmap(seen)),
		[seen],
	);
	if (!clip) return null;
	return (
		<div className={styles.panel}>
			<ClipInSight clip={clip} place={place} onShown={setSeen} />
			{slider}
			{seen && mask && (
				<MaskTools
					mask={mask}
					toolbox={{ picture: place, steps: session.toolbox.steps }}
				>
					<EraseButton
						mask={mask}
						onErase={() => {
							const { clipId } = clip;
							const thing = { clipId, range, tool, title, picture: seen };
							void eraseFromClip(session, { ...thing, mask: mask.canvas });
							session.toolbox.drop();
						}}
					/>
				</MaskTools>
			)}
		</div>
	);
}

function EraseButton({ mask, onErase }: { mask: Mask; onErase: () => void }) {
	return (
		<Button wide disabled={useValue(mask.isEmpty)} onClick={onErase}>
			{appStrings.erase}
		</Button>
	);
}
