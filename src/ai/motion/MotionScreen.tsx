/*
 * Lets the user try camera ways on a photo, or on a sample until there is one, and films the way
 * they settle on. take opens a photo in two steps: plain depths first, so that the preview can
 * start, then those from withSubject. makeFilm hands photo, depths and way to makeMotion and files
 * the path in films by way. For a way that has a film the frame shows that, otherwise the moving
 * preview.
 */
import { useEffect, useRef, useState } from "react";
import type { CameraWay } from "../../../engine/motion/cameraWay.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import { MediaView } from "../../media/view/MediaView.tsx";
import { logAnalyticsEvent } from "../../platform/analytics/logAnalyticsEvent.ts";
import { logWarning } from "../../platform/log/appLog.ts";
import { Button } from "../../ui/components/Button.tsx";
import { Spinner } from "../../ui/components/Spinner.tsx";
import { Icon } from "../../ui/icons/Icon.tsx";
import { handleProcessUiError } from "../../ui/process/processUi.ts";
import { useLogScreen } from "../../ui/screen/useLogScreen.ts";
import { AiScreen } from "../AiScreen.tsx";
import { choosePhoto } from "../choosePhoto.ts";
import { useMade } from "../creations/useCreations.ts";
import { PhotoBar } from "../PhotoBar.tsx";
import { PictureFrame } from "../PictureFrame.tsx";
import { type KeptPhoto, useKeptPhoto } from "../useKeptPhoto.ts";
import { useMaking } from "../useMaking.ts";
import { WorkingSign } from "../WorkingSign.tsx";
import { MotionPreview } from "./MotionPreview.tsx";
import { makeMotion, whoFilms } from "./makeMotion.ts";
import styles from "./motion.module.css";
import { type MovablePhoto, readMovable, withSubject } from "./movablePhoto.ts";
import { readSample } from "./sample.ts";
import { wayButtons } from "./wayButtons.ts";

/** Turns a photo into a film: a camera moves over it, in one of eleven ways. */
export default function MotionScreen(kept: KeptPhoto) {
	const [sample, setSample] = useState<MovablePhoto>();
	const [photo, setPhoto] = useState<File>();
	const [movable, setMovable] = useState<MovablePhoto>();
	/** A photo is opened; then it is looked into, which keeps nobody from filming it. */
	const [looking, setLooking] = useState<"opening" | "finding">();
	const [way, setWay] = useState<CameraWay>("up_down");
	/** What was made of this photo, by its ways. */
	const [films, setFilms] = useState<Partial<Record<CameraWay, string>>>({});
	const { progress, isSent, make, cancel } = useMaking();
	// The number of the last photo taken up. Each await in take may end after another photo was
	// chosen, and then its outcome must not count.
	const latest = useRef(0);

	useLogScreen("plx_init");
	useEffect(() => {
		readSample().then(setSample, (error) =>
			logWarning("There is no sample of a photo's motion", error),
		);
	}, []);

	const take = async (photo: File) => {
		const turn = ++latest.current;
		setLooking("opening");
		try {
			const plain = await readMovable(photo);
			// If a second photo came meanwhile, latest is 2 and this turn still 1, so the older
			// photo sets nothing more.
			if (turn !== latest.current) return;
			// Only a photo that could be read replaces the old one, whose films go too, since they
			// are filed by way alone.
			setPhoto(photo);
			setFilms({});
			setMovable(plain);
			setLooking("finding");
			// The film button works again from here on. A film made on the phone before this step
			// ends has the plain depths; if the step fails, those depths stay in use.
			const deep = await withSubject(plain);
			if (turn === latest.current) setMovable(deep);
		} catch (error) {
			if (turn === latest.current) void handleProcessUiError(error);
		} finally {
			// An overtaken turn leaves the sign to the newer one, which may still be at work.
			if (turn === latest.current) setLooking(undefined);
		}
	};
	// take, not setPhoto, receives a kept photo, as its picture and depths must be worked out
	// again.
	useKeptPhoto(kept, photo, take);
	const choose = () => {
		logAnalyticsEvent("plx_img_pick");
		choosePhoto(take);
	};
	const makeFilm = async () => {
		if (!photo || !movable) return;
		logAnalyticsEvent("plx_proc_gen", { parallax_type: way });
		const film = await make((making) =>
			makeMotion(photo, movable, way, making),
		);
		if (!film) return;
		setFilms((films) => ({ ...films, [way]: film }));
		logAnalyticsEvent("plx_proc_done", { parallax_type: way });
	};

	const shown = movable ?? sample;
	const film = useMade(films[way]);
	// One string holds all names, parted by comma and space, and must list them in the order of
	// wayButtons: "circle" is ninth there and gets the ninth name. A missing name becomes an empty
	// label.
	const names = appStrings.motionNames.split(", ");
	const nameOf = (way: CameraWay) =>
		names[wayButtons.findIndex(([each]) => each === way)] ?? "";
	const isWorking = progress !== undefined;
	return (
		<AiScreen
			feature="parallax"
			title={appStrings.parallax}
			panel={
				<>
					<fieldset className={styles.ways} disabled={isWorking}>
						<legend hidden>{appStrings.chooseMotion}</legend>
						{wayButtons.map(([each, icon]) => (
							<button
								key={each}
								type="button"
								className={styles.way}
								aria-label={nameOf(each)}
								aria-pressed={each === way}
								onClick={() => setWay(each)}
							>
								<Icon name={icon} size={26} />
							</button>
						))}
					</fieldset>
					<PhotoBar
						photo={photo}
						isWorking={isWorking}
						onChoose={choose}
						kind="parallax"
						result={film}
					>
						{photo && (
							<Button
								size="large"
								wide
								busy={isWorking}
								disabled={looking === "opening"}
								onClick={makeFilm}
							>
								{appStrings.generateMotion}
							</Button>
						)}
					</PhotoBar>
				</>
			}
		>
			{shown && (
				<PictureFrame shape={shown.picture.width / shown.picture.height}>
					{film ? (
						<MediaView key={film} path={film} alt={appStrings.video} />
					) : (
						<MotionPreview
							photo={shown}
							way={way}
							isResting={isWorking}
							label={nameOf(way)}
						/>
					)}
					{!photo && (
						<p className={styles.choose}>{appStrings.motionPreview}</p>
					)}
					{looking && (
						<span className={styles.looking}>
							<Spinner size={24} />
						</span>
					)}
					{isWorking && (
						<WorkingSign
							progress={progress}
							isSent={isSent}
							onCancel={whoFilms() === "server" ? cancel : undefined}
						/>
					)}
				</PictureFrame>
			)}
		</AiScreen>
	);
}
