import { useEffect, useEffectEvent, useRef, useState } from "react";
import type { SavedItem } from "../../home/projects/savedMedia.ts";
import { projectKindLabel } from "../../jobs/featureLabel.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import { HeardFilm } from "../../media/view/HeardFilm.tsx";
import { useMediaUrl } from "../../media/view/useMediaUrl.ts";
import { projectFeatureFromName } from "../../project/folders/projectFeatureKind.ts";
import { EmptyState } from "../../ui/components/EmptyState.tsx";
import { IconButton } from "../../ui/components/IconButton.tsx";
import { useLayer } from "../../ui/overlay/useLayer.ts";
import { TopBar } from "../../ui/screen/TopBar.tsx";
import { useLogScreen } from "../../ui/screen/useLogScreen.ts";
import { ZoomableView } from "../../ui/zoom/ZoomableView.tsx";
import { CreationActions } from "./CreationActions.tsx";
import type { CreationsArguments } from "./CreationsScreen.tsx";
import styles from "./CreationViewer.module.css";
import { openCreations } from "./openCreations.ts";
import { useCreations } from "./useCreations.ts";

interface CreationViewerProps extends CreationsArguments {
	/** The folder lies beneath: the way there is the way back, which is its result. */
	isFromFolder?: boolean;
}

/** The films and photos of one folder as large as the screen, one below the other. */
export default function CreationViewer({
	folderPath,
	selectedImagePath,
	isFromFolder,
}: CreationViewerProps) {
	const { close } = useLayer<boolean>();
	const kind = projectFeatureFromName(folderPath.split("/")[1]) ?? "edit";
	const creations = useCreations(kind);
	const [shown, setShown] = useState({ path: selectedImagePath, at: 0 });
	const pages = useRef<HTMLDivElement>(null);
	// What takes the place of one that was deleted is seen next.
	const item =
		creations.find(({ path }) => path === shown.path) ??
		creations[Math.min(shown.at, creations.length - 1)];

	useLogScreen("folder_alt");
	const showItem = useEffectEvent(() =>
		[...(pages.current?.children ?? [])]
			.find(
				(page) =>
					page instanceof HTMLElement && page.dataset.path === item?.path,
			)
			?.scrollIntoView({ behavior: "instant" }),
	);
	// Others come and go above it.
	const order = creations.map(({ path }) => path).join();
	// biome-ignore lint/correctness/useExhaustiveDependencies: each time that their places change
	useEffect(() => void showItem(), [order]);

	return (
		<div className={styles.viewer}>
			<TopBar title={projectKindLabel(kind)}>
				<IconButton
					icon="folder"
					label={appStrings.folder}
					onClick={() => (isFromFolder ? close(true) : openCreations(kind))}
				/>
			</TopBar>
			{item ? (
				<div
					ref={pages}
					className={styles.pages}
					onScroll={({ currentTarget: { scrollTop, clientHeight } }) => {
						const at = Math.round(scrollTop / clientHeight);
						setShown({ path: creations[at]?.path, at });
					}}
				>
					{creations.map((each) => (
						<div key={each.path} data-path={each.path} className={styles.page}>
							{Math.abs(creations.indexOf(each) - creations.indexOf(item)) <
								2 && <Page item={each} isShown={each === item} />}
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
	if (!url) return null;
	if (isVideo) return <HeardFilm url={url} isShown={isShown} />;
	return (
		<ZoomableView>
			<img src={url} alt={appStrings.photo} draggable={false} />
		</ZoomableView>
	);
}
