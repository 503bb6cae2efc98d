import { useEffect, useState } from "react";
import { Mask } from "../../mask/mask.ts";
import { usePhotoSession } from "../usePhotoSession.ts";
import { lookAtPhoto } from "./lookAtPhoto.ts";

/** A mask for the open photo. `onFinished` hears of every finished change. */
export function useMask(onFinished?: (mask: Mask) => void): Mask {
	const session = usePhotoSession();
	const [mask] = useState(
		() => new Mask(session.size.value, lookAtPhoto(session)),
	);
	useEffect(() => mask.finished.listen(() => onFinished?.(mask)));
	return mask;
}
