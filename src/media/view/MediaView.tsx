import { type CSSProperties, useState } from "react";
import { logAnalyticsEvent } from "../../platform/analytics/logAnalyticsEvent.ts";
import { localFileInfo } from "../../platform/files/localFiles.ts";
import { logWarning } from "../../platform/log/appLog.ts";
import { classNames } from "../../ui/components/classNames.ts";
import { BrokenMedia } from "./BrokenMedia.tsx";
import styles from "./MediaView.module.css";
import { mediaKindOfPath } from "./mediaKind.ts";
import { PatientImage } from "./PatientImage.tsx";
import { PooledVideo } from "./PooledVideo.tsx";
import { useMediaUrl } from "./useMediaUrl.ts";
import { videoPosterPath } from "./videoPoster.ts";

interface MediaViewProps {
	/** Of a stored file, or of one that the app ships ("assets/…", "packages/…"). */
	path: string;
	/** What it shows, for screen readers; decoration when absent. */
	alt?: string;
	fit?: "cover" | "contain";
	/** A video plays when it is on screen, unless it is to rest at its first picture. */
	video?: { paused?: boolean };
	/** Stands there until a video plays; some have one by their name (see `videoPosterPath`). */
	poster?: string;
	/** The poster loads at once, not only when it comes near: then nothing loads while one scrolls. */
	eager?: boolean;
	/** Hears width by height once it is known. */
	onShape?: (shape: number) => void;
	className?: string;
}

/** A picture, GIF or video by its path; fills its parent and takes over its corners. */
export function MediaView({
	path,
	alt = "",
	fit,
	video,
	poster: givenPoster,
	eager,
	onShape,
	className,
}: MediaViewProps) {
	const url = useMediaUrl(path);
	const kind = mediaKindOfPath(path);
	const poster = kind === "video" && (givenPoster ?? videoPosterPath(path));
	const [loaded, setLoaded] = useState<string>();
	const [broken, setBroken] = useState<string | null>();

	if (kind === "unknown" || url === null || broken === url + path)
		return (
			<BrokenMedia
				alt={alt}
				className={className}
				onReturn={() => setBroken(undefined)}
			/>
		);
	const shared = {
		onLoad: () => setLoaded(url),
		// A poster stays when its video fails.
		onError: () => {
			if (loaded === url) return;
			setBroken(url + path);
			if (kind === "image") logUndecodable(path);
		},
	};
	return (
		<span
			className={classNames(
				styles.media,
				!poster && (!url || loaded !== url) && styles.loading,
				className,
			)}
			style={{ "--fit": fit } as CSSProperties}
		>
			{url &&
				(kind === "video" ? (
					<>
						{poster && (
							<Poster path={poster} eager={eager} onLoad={shared.onLoad} />
						)}
						<PooledVideo
							url={url}
							label={alt}
							{...video}
							{...shared}
							onLoad={({ videoWidth, videoHeight }) => {
								shared.onLoad();
								onShape?.(videoWidth / videoHeight || 1);
							}}
						/>
					</>
				) : (
					<PatientImage
						key={url}
						src={url}
						alt={alt}
						{...shared}
						onLoad={({ currentTarget: { naturalWidth, naturalHeight } }) => {
							shared.onLoad();
							onShape?.(naturalWidth / naturalHeight || 1);
						}}
					/>
				))}
		</span>
	);
}

interface PosterProps {
	path: string;
	eager?: boolean;
	onLoad: () => void;
}

function Poster({ path, eager, onLoad }: PosterProps) {
	const [isMissing, setMissing] = useState(false);
	const url = useMediaUrl(path);
	if (!url || isMissing) return null;
	return (
		<PatientImage
			key={url}
			src={url}
			alt=""
			loading={eager ? "eager" : "lazy"}
			decoding="async"
			onLoad={onLoad}
			onError={() => setMissing(true)}
		/>
	);
}

function logUndecodable(path: string): void {
	const bytes = localFileInfo(path)?.size ?? 0;
	logWarning(`Failed to decode image: ${path} (${bytes} bytes)`);
	logAnalyticsEvent("media_image_fail", { bytes });
}
