import { useEffect } from "react";
import { atRest } from "../../ui/zoom/viewTransform.ts";
import { usePhotoSession } from "./usePhotoSession.ts";

/** For what lies over the whole photo: whoever has zoomed before would see only a part of it. */
export function useWholeInSight(): void {
	const { view } = usePhotoSession();
	useEffect(() => {
		view.value = atRest;
	}, [view]);
}
