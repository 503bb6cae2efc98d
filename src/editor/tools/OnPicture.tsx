import type { ReactNode } from "react";
import { createPortal } from "react-dom";
import { useValue } from "../../ui/useNotifier.ts";
import type { Toolbox } from "./toolbox.ts";

interface OnPictureProps<E> {
	toolbox: Pick<Toolbox<E>, "picture">;
	children: ReactNode;
}

/** What a tool's panel shows over the picture, with gestures of its own. */
export function OnPicture<E>({ toolbox, children }: OnPictureProps<E>) {
	const picture = useValue(toolbox.picture);
	return picture && createPortal(children, picture);
}
