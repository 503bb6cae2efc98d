/*
 * Hands PhotoToolScreen what is particular to sharpening: names, route, sample, comparison and the
 * function that does the work. enhance sends the photo to the server without options and passes
 * the path, or nothing, back to that screen.
 */
import { appStrings } from "../../l10n/appStrings.ts";
import { BeforeAfter } from "../../ui/components/BeforeAfter.tsx";
import { Loupe } from "../compare/Loupe.tsx";
import { makeByServer } from "../makeByServer.ts";
import { PhotoToolScreen } from "../PhotoToolScreen.tsx";
import type { KeptPhoto } from "../useKeptPhoto.ts";
import type { Making } from "../useMaking.ts";
import styles from "./EnhancerScreen.module.css";

const route = "/image/enhance";

/** Makes a photo sharper, and a small one larger. */
export default function EnhancerScreen({
	photo,
	keptPhoto,
}: KeptPhoto & { photo?: File }) {
	return (
		<PhotoToolScreen
			feature="enhance"
			title={appStrings.enhance}
			usage="enh"
			photo={photo}
			keptPhoto={keptPhoto}
			route={route}
			make={enhance}
			sample={
				<BeforeAfter
					before={<img src={sample} alt="" className={styles.soft} />}
					after={<img src={sample} alt="" />}
				/>
			}
			compare={(before, after) => <Loupe before={before} after={after} />}
			hint={appStrings.swipeToCompare}
		/>
	);
}

/**
 * Shown on both sides of the sample, told apart by the soft class alone. It may stand below the
 * component, which reads it only when rendering.
 */
const sample = "/assets/ai/flower.webp";

const enhance = (photo: File, making: Making) =>
	makeByServer(
		{ feature: "enhance", route, files: { image: photo }, options: {} },
		making,
	);
