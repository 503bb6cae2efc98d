import { type ComponentProps, useEffect, useState } from "react";
import { appStrings } from "../../../../l10n/appStrings.ts";
import { Button } from "../../../../ui/components/Button.tsx";
import { useValue } from "../../../../ui/useNotifier.ts";
import { MaskTools } from "../../../mask/MaskTools.tsx";
import { useMask } from "../../mask/useMask.ts";
import { usePhotoSession } from "../../usePhotoSession.ts";
import styles from "./EraseTools.module.css";
import { Erasing } from "./erasing.ts";

interface EraseToolsProps
	extends Pick<ComponentProps<typeof MaskTools>, "first" | "taps"> {
	erasing: Erasing;
	/** What the user reads while it takes longer than a moment. */
	title: string;
}

/** Selects what shall go, and lets it go. */
export function EraseTools({ erasing, title, ...options }: EraseToolsProps) {
	const { toolbox } = usePhotoSession();
	const { mask } = erasing;
	const isEmpty = useValue(mask.isEmpty);
	useEffect(() => {
		toolbox.steps.value = erasing;
		return () => erasing.end();
	}, [toolbox, erasing]);
	return (
		<MaskTools mask={mask} toolbox={toolbox} {...options}>
			<Button
				wide
				className={styles.erase}
				disabled={isEmpty}
				onClick={() => erasing.erase(title)}
			>
				{appStrings.erase}
			</Button>
		</MaskTools>
	);
}

/** What the open tool has erased, and will. */
export function useErasing(): Erasing {
	const session = usePhotoSession();
	const mask = useMask();
	const [erasing] = useState(() => new Erasing(session, mask));
	return erasing;
}
