import { type CSSProperties, useState } from "react";
import { classNames } from "../components/classNames.ts";
import { Icon } from "../icons/Icon.tsx";
import { LoopingVideo } from "./LoopingVideo.tsx";
import styles from "./MediaView.module.css";
import { mediaKindOfPath } from "./mediaKind.ts";
import { useMediaUrl } from "./useMediaUrl.ts";

interface MediaViewProps {
	/** Of a stored file, or of one that the app ships ("assets/…", "packages/…"). */
	path: string;
	/** What it shows, for screen readers; decoration when absent. */
	alt?: string;
	fit?: "cover" | "contain";
	/** A video plays when it is in sight, silently and again and again, unless told otherwise. */
	video?: { muted?: boolean; paused?: boolean; loop?: boolean };
	className?: string;
}

/** A picture, GIF or video by its path; fills its parent and takes over its corners. */
export function MediaView({
	path,
	alt = "",
	fit,
	video,
	className,
}: MediaViewProps) {
	const url = useMediaUrl(path);
	const kind = mediaKindOfPath(path);
	const [loaded, setLoaded] = useState<string>();
	const [broken, setBroken] = useState<string | null>();

	if (kind === "unknown" || url === null || broken === url + path)
		return (
			<span className={classNames(styles.media, styles.broken, className)}>
				<Icon name="brokenImage" size={32} label={alt || undefined} />
			</span>
		);
	const shared = {
		onLoad: () => setLoaded(url),
		onError: () => setBroken(url + path),
	};
	return (
		<span
			className={classNames(
				styles.media,
				(!url || loaded !== url) && styles.loading,
				className,
			)}
			style={{ "--fit": fit } as CSSProperties}
		>
			{url &&
				(kind === "video" ? (
					<LoopingVideo url={url} label={alt} {...video} {...shared} />
				) : (
					<img src={url} alt={alt} draggable={false} {...shared} />
				))}
		</span>
	);
}
