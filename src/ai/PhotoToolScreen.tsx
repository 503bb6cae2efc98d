import {
	type ComponentProps,
	type ReactNode,
	useEffect,
	useEffectEvent,
	useState,
} from "react";
import type { JobRoute } from "../../protocol/jobs.ts";
import { PriceButton } from "../jobs/PriceButton.tsx";
import { appStrings } from "../l10n/appStrings.ts";
import { useObjectUrl } from "../media/view/useObjectUrl.ts";
import { logAnalyticsEvent } from "../platform/analytics/logAnalyticsEvent.ts";
import type { Feature } from "../project/feature.ts";
import { Button } from "../ui/components/Button.tsx";
import { UserMessageError } from "../ui/process/uiErrors.ts";
import { useLogScreen } from "../ui/screen/useLogScreen.ts";
import { AiScreen } from "./AiScreen.tsx";
import { choosePhoto } from "./choosePhoto.ts";
import { creationKindOf, useMade } from "./creations/useCreations.ts";
import { PhotoBar } from "./PhotoBar.tsx";
import styles from "./PhotoToolScreen.module.css";
import { PictureFrame } from "./PictureFrame.tsx";
import { type KeptPhoto, useKeptPhoto } from "./useKeptPhoto.ts";
import { type Making, useMaking } from "./useMaking.ts";
import { WorkingSign } from "./WorkingSign.tsx";

interface PhotoToolScreenProps extends KeptPhoto {
	feature: Feature;
	title: string;
	/** As analytics call it: all of its events begin like that. */
	usage: "bgrem" | "enh";
	/** Chosen on the way here. */
	photo?: File;
	/** Makes another picture of a photo; gives its path, or nothing when the user knows why not. */
	make: (photo: File, making: Making) => Promise<string | undefined>;
	/** Nothing has to be chosen or paid: it begins with the photo. */
	startsAtOnce?: boolean;
	/** The server does it: the user needs not stay. */
	route?: JobRoute;
	/** What it does, seen on a picture of ours. */
	sample: ReactNode;
	/** Shows the photo and what was made of it. */
	compare: (before: string, after: string) => ReactNode;
	/** How to look at the result. */
	hint?: string;
}

/** The screen of a tool that makes one picture of another. */
export function PhotoToolScreen({
	feature,
	title,
	usage,
	photo: given,
	make: makePicture,
	startsAtOnce,
	route,
	sample,
	compare,
	hint,
	keptPhoto,
}: PhotoToolScreenProps) {
	const [photo, setPhoto] = useState<File>();
	const [shape, setShape] = useState(1);
	const [made, setMade] = useState<string>();
	const result = useMade(made);
	/** There is nothing to be made of this photo. */
	const [isUnfit, setUnfit] = useState(false);
	const { progress, isSent, make, cancel } = useMaking();
	const url = useObjectUrl(photo);
	const isWorking = progress !== undefined;

	const run = async (photo: File) => {
		const made = await make(async (making) => {
			try {
				return await makePicture(photo, making);
			} catch (error) {
				// Whoever starts at once asks nothing else of the user than a photo.
				setUnfit(!!startsAtOnce && error instanceof UserMessageError);
				throw error;
			}
		});
		setMade(made);
		if (made) logAnalyticsEvent(`${usage}_proc_done`);
	};
	const take = (photo: File) => {
		logAnalyticsEvent(`${usage}_img_pick`);
		setPhoto(photo);
		setMade(undefined);
		setUnfit(false);
		if (startsAtOnce) void run(photo);
	};
	useKeptPhoto({ keptPhoto }, photo, take);
	useLogScreen(`${usage}_init`);
	const begin = useEffectEvent(() => {
		if (given) take(given);
	});
	useEffect(() => begin(), []);

	const start: ComponentProps<typeof Button> = {
		size: "large",
		wide: true,
		busy: isWorking,
		onClick: () => {
			logAnalyticsEvent(`${usage}_btn_tap`);
			if (photo) void run(photo);
		},
	};
	return (
		<AiScreen
			feature={feature}
			title={title}
			panel={
				<>
					{result && hint && <p className={styles.hint}>{hint}</p>}
					<PhotoBar
						photo={photo}
						isWorking={isWorking}
						onChoose={() => {
							logAnalyticsEvent(`${usage}_photo_pick`);
							choosePhoto(take);
						}}
						kind={creationKindOf(feature)}
						result={result}
						onSave={() => logAnalyticsEvent(`${usage}_result_download`)}
					>
						{photo &&
							!isUnfit &&
							(route ? (
								<PriceButton label={title} route={route} {...start} />
							) : (
								<Button {...start}>{appStrings.retry}</Button>
							))}
					</PhotoBar>
				</>
			}
		>
			<PictureFrame shape={url ? shape : 1}>
				{!url && sample}
				{url &&
					(result ? (
						compare(url, result)
					) : (
						<img
							src={url}
							alt={appStrings.photo}
							className={styles.photo}
							draggable={false}
							onLoad={({ currentTarget: { naturalWidth, naturalHeight } }) =>
								setShape(naturalWidth / naturalHeight || 1)
							}
						/>
					))}
				{isWorking && (
					<WorkingSign
						progress={progress}
						isSent={isSent}
						onCancel={route && cancel}
					/>
				)}
			</PictureFrame>
		</AiScreen>
	);
}
