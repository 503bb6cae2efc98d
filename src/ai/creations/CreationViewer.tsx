import { useEffect, useRef, useState } from "react";
import type { SavedItem } from "../../home/projects/savedMedia.ts";
import { projectKindLabel } from "../../jobs/resultToolKind.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import { useMediaUrl } from "../../media/view/useMediaUrl.ts";
import { projectFeatureFromName } from "../../project/folders/projectFeatureKind.ts";
import { EmptyState } from "../../ui/components/EmptyState.tsx";
import { TopBar } from "../../ui/screen/TopBar.tsx";
import { useLogScreen } from "../../ui/screen/useLogScreen.ts";
import { ZoomableView } from "../../ui/zoom/ZoomableView.tsx";
import { CreationActions } from "./CreationActions.tsx";
import type { CreationsArguments } from "./CreationsScreen.tsx";
import styles from "./CreationViewer.module.css";
import { useCreations } from "./useCreations.ts";

/** The films and photos of one folder as large as the screen, one below the other. */
export default function CreationViewer({
	folderPath,
	selectedImagePath,
}: CreationsArguments) {
	const kind = projectFeatureFromName(folderPath.split("/")[1]) ?? "edit";
	const creations = useCreations(kind);
	const [shown, setShown] = useState(selectedImagePath);
	const pages = useRef<HTMLDivElement>(null);
	const hasPages = creations.length > 0;

	useLogScreen("folder_alt");
	useEffect(() => {
		if (!hasPages) return;
		const page = [...(pages.current?.children ?? [])].find(
			(page) =>
				page instanceof HTMLElement && page.dataset.path === selectedImagePath,
		);
		page?.scrollIntoView({ behavior: "instant" });
	}, [hasPages, selectedImagePath]);

	const item = creations.find(({ path }) => path === shown) ?? creations[0];
	return (
		<div className={styles.viewer}>
			<TopBar title={projectKindLabel(kind)} />
			{hasPages ? (
				<div
					ref={pages}
					className={styles.pages}
					onScroll={({ currentTarget: { scrollTop, clientHeight } }) =>
						setShown(creations[Math.round(scrollTop / clientHeight)]?.path)
					}
				>
					{creations.map((each) => (
						<div key={each.path} data-path={each.path} className={styles.page}>
							{Math.abs(
								creations.indexOf(each) - creations.indexOf(item as SavedItem),
							) < 2 && <Page item={each} isShown={each === item} />}
						</div>
					))}
				</div>
			) : (
				<EmptyState icon="folder" title={appStrings.nothingHereYet} />
			)}
			{item && <CreationActions item={item} />}
		</div>
	);
}

interface PageProps {
	item: SavedItem;
	isShown: boolean;
}

/** A film plays with its sound, a photo can be zoomed. */
function Page({ item: { path, isVideo }, isShown }: PageProps) {
	const url = useMediaUrl(path);
	const video = useRef<HTMLVideoElement>(null);
	useEffect(() => {
		if (!url) return;
		if (isShown) video.current?.play().catch(() => {});
		else video.current?.pause();
	}, [isShown, url]);
	if (!url) return null;
	if (isVideo)
		return (
			<video ref={video} src={url} controls loop playsInline muted={!isShown} />
		);
	return (
		<ZoomableView>
			<img src={url} alt={appStrings.photo} draggable={false} />
		</ZoomableView>
	);
}
