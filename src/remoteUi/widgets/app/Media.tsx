import type { CSSProperties, ReactNode } from "react";
import { MediaView } from "../../../media/view/MediaView.tsx";
import { classNames } from "../../../ui/components/classNames.ts";
import type { Arguments } from "../../runtime/arguments.ts";
import type { WidgetBuilder } from "../../runtime/RemoteWidget.tsx";
import { colorOf } from "../colorOf.ts";
import { mediaPath } from "../mediaPath.ts";
import { childOf } from "./children.tsx";
import styles from "./Media.module.css";
import { useIsStill } from "./useMotion.ts";

/** How documents say that a picture fills its frame, and what styles call that. */
const fits = {
	cover: "cover",
	contain: "contain",
	fill: "fill",
	fitWidth: "fill",
	fitHeight: "fill",
	none: "none",
	scaleDown: "scale-down",
};

export type Fit = keyof typeof fits;

export function fitOf(given: Arguments): Fit {
	const name = given.text("fit") ?? "";
	return Object.hasOwn(fits, name) ? (name as Fit) : "cover";
}

interface MediaProps {
	path: string | undefined;
	fit?: Fit;
}

/** A picture or film that a document names; a dark box where it may not, or names none. */
export function Media({ path, fit = "cover" }: MediaProps) {
	const isStill = useIsStill();
	const allowed = mediaPath(path);
	return (
		<div
			className={classNames(styles.picture, styles.media, styles[fit])}
			style={{ "--fit": fits[fit] } as CSSProperties}
		>
			{allowed && <MediaView path={allowed} video={{ paused: isStill }} />}
		</div>
	);
}

interface MediaFrameProps {
	radius?: number;
	/** Darkens its lower half for the words there. */
	mask?: boolean;
	/** Lies over the picture. */
	child?: ReactNode;
	children: ReactNode;
}

/** Fills the room that it has. */
export const MediaFrame = ({
	radius = 0,
	mask,
	child,
	children,
}: MediaFrameProps) => (
	<div className={styles.frame} style={{ borderRadius: Math.max(radius, 0) }}>
		{children}
		{mask && <span className={styles.mask} />}
		{child}
	</div>
);

/** What documents say of the frame, whatever is in it. */
export const frameOf = (given: Arguments) => ({
	radius: given.number("radius"),
	mask: given.flag("mask"),
	child: childOf(given),
});

export const appMedia: WidgetBuilder = (given) => {
	const tint = colorOf(given, "tint");
	return (
		<MediaFrame {...frameOf(given)}>
			<Media path={given.text("src")} fit={fitOf(given)} />
			{tint && <span className={styles.picture} style={{ background: tint }} />}
		</MediaFrame>
	);
};
