/*
 * A thin layer over PhotoToolScreen: it hands over removeBackground as the work to do and says how
 * the result is shown. The sample and the comparison both put the untouched picture in BeforeAfter
 * beside the cut-out one, which goes through Alone to get a backing of its own.
 */
import { appStrings } from "../../l10n/appStrings.ts";
import { MediaView } from "../../media/view/MediaView.tsx";
import { BeforeAfter } from "../../ui/components/BeforeAfter.tsx";
import { PhotoToolScreen } from "../PhotoToolScreen.tsx";
import type { KeptPhoto } from "../useKeptPhoto.ts";
import styles from "./BackgroundScreen.module.css";
import { removeBackground } from "./removeBackground.ts";

/** Leaves of a photo what it is about. */
export default function BackgroundScreen({
	photo,
	keptPhoto,
}: KeptPhoto & { photo?: File }) {
	// In compare, before goes straight into an img as its address, while after is a file path for
	// MediaView, so the two can't be swapped.
	return (
		<PhotoToolScreen
			feature="backgroundImage"
			title={appStrings.cutout}
			usage="bgrem"
			photo={photo}
			keptPhoto={keptPhoto}
			make={removeBackground}
			startsAtOnce
			sample={
				<BeforeAfter
					before={<MediaView path="assets/ai/parrot.webp" />}
					after={<Alone path="assets/ai/parrotAlone.webp" />}
				/>
			}
			compare={(before, after) => (
				<BeforeAfter
					before={<img src={before} alt="" draggable={false} />}
					after={<Alone path={after} />}
				/>
			)}
		/>
	);
}

/** A picture with nothing behind it, seen as such. */
const Alone = ({ path }: { path: string }) => (
	<div className={styles.nothing}>
		<MediaView path={path} className={styles.picture} />
	</div>
);
