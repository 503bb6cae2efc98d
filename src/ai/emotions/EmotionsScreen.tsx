import { useEffect, useMemo, useRef, useState } from "react";
import type { FoundFace } from "../../../engine/models/faces/findFaces.ts";
import {
	type Expression,
	expressionsFor,
} from "../../../engine/photo/retouch/face/expression.ts";
import { ExpressionStrip } from "../../editor/faces/ExpressionStrip.tsx";
import {
	usualStrength,
	withExpression,
} from "../../editor/faces/expressions.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import { convertFilmPhoto } from "../../native/filmPhotos.ts";
import { modelEngine } from "../../native/modelEngine.ts";
import { logAnalyticsEvent } from "../../platform/analytics/logAnalyticsEvent.ts";
import { Button } from "../../ui/components/Button.tsx";
import { handleProcessUiError } from "../../ui/process/processUi.ts";
import { UserMessageError } from "../../ui/process/uiErrors.ts";
import { useLogScreen } from "../../ui/screen/useLogScreen.ts";
import { AiScreen } from "../AiScreen.tsx";
import { choosePhoto } from "../choosePhoto.ts";
import { useMade } from "../creations/useCreations.ts";
import { keepRetouched } from "../keepRetouched.ts";
import { PhotoBar } from "../PhotoBar.tsx";
import { PictureFrame } from "../PictureFrame.tsx";
import { useMaking } from "../useMaking.ts";
import { WorkingSign } from "../WorkingSign.tsx";
import styles from "./EmotionsScreen.module.css";

interface Portrait {
	photo: File;
	picture: ImageBitmap;
	faces: readonly FoundFace[];
}

/** Gives a face on a photo another expression. */
export default function EmotionsScreen() {
	const [portrait, setPortrait] = useState<Portrait>();
	const [face, setFace] = useState<FoundFace>();
	const fitting = useMemo(
		() => portrait && face && expressionsFor(portrait.picture, face.points),
		[portrait, face],
	);
	const [expression, setExpression] = useState<Expression>("smile");
	const [made, setMade] = useState<string>();
	const result = useMade(made);
	const { progress, make } = useMaking();
	const isWorking = progress !== undefined;

	useLogScreen("femo_init");

	const take = async (photo: File) => {
		const found = await make((making) => findFaces(photo, making.onProgress));
		if (!found) return;
		setPortrait(found);
		setFace(found.faces.length === 1 ? found.faces[0] : undefined);
		setExpression("smile");
		setMade(undefined);
	};
	const choose = () => {
		logAnalyticsEvent("femo_face_pick");
		choosePhoto(take);
	};
	const keep = async () => {
		if (!portrait || !face) return;
		logAnalyticsEvent("femo_gen_tap");
		const path = await make(() =>
			keepRetouched(portrait.photo, "aiFilters", () => ({
				kind: "expression",
				mesh: face.points,
				expression,
				value: usualStrength,
			})),
		);
		if (!path) return;
		setMade(path);
		logAnalyticsEvent("femo_proc_done");
	};

	return (
		<AiScreen
			feature="emotions"
			title={appStrings.emotion}
			panel={
				<>
					{face ? (
						<ExpressionStrip
							fitting={fitting}
							chosen={expression}
							disabled={isWorking}
							onChoose={(name) => {
								setExpression(name);
								setMade(undefined);
							}}
						/>
					) : (
						portrait && <p className={styles.hint}>{appStrings.tapOnFace}</p>
					)}
					<PhotoBar
						photo={portrait?.photo}
						isWorking={isWorking}
						onChoose={choose}
						kind="aiFilters"
						result={result}
					>
						{portrait && (
							<Button
								size="large"
								wide
								disabled={!face}
								busy={isWorking}
								onClick={keep}
							>
								{appStrings.generatePhoto}
							</Button>
						)}
					</PhotoBar>
				</>
			}
		>
			{portrait ? (
				<PictureFrame shape={portrait.picture.width / portrait.picture.height}>
					<Expressing
						picture={portrait.picture}
						face={face}
						expression={expression}
					/>
					{!face &&
						portrait.faces.map((face) => (
							<FaceButton
								key={`${face.box.x} ${face.box.y}`}
								face={face}
								onClick={() => setFace(face)}
							/>
						))}
					{isWorking && <WorkingSign progress={progress} />}
				</PictureFrame>
			) : (
				<PictureFrame shape={1}>
					<img src="/assets/ai/smile.webp" alt="" className={styles.picture} />
					{isWorking && <WorkingSign progress={progress} />}
				</PictureFrame>
			)}
		</AiScreen>
	);
}

async function findFaces(
	photo: File,
	onProgress: (share: number) => void,
): Promise<Portrait> {
	const { png } = await convertFilmPhoto(photo);
	const picture = await createImageBitmap(png);
	const faces = await modelEngine.calls.findFaces(
		await createImageBitmap(picture),
		onProgress,
	);
	if (!faces.length)
		throw new UserMessageError(
			`${appStrings.noFaceFound}\n${appStrings.tryAnotherPhoto}`,
		);
	return { photo, picture, faces };
}

interface ExpressingProps {
	picture: ImageBitmap;
	face: FoundFace | undefined;
	expression: Expression;
}

/** The photo, with the face as it would be. */
function Expressing({ picture, face, expression }: ExpressingProps) {
	const canvas = useRef<HTMLCanvasElement>(null);
	useEffect(() => {
		let isWanted = true;
		const show = (shown: ImageBitmap) =>
			canvas.current?.getContext("2d")?.drawImage(shown, 0, 0);
		if (!face) show(picture);
		else
			withExpression(picture, face, expression).then((changed) => {
				if (isWanted) show(changed);
				changed.close();
			}, handleProcessUiError);
		return () => {
			isWanted = false;
		};
	}, [picture, face, expression]);
	return (
		<canvas
			ref={canvas}
			className={styles.picture}
			width={picture.width}
			height={picture.height}
			style={face && { transform: closeTo(face) }}
			role="img"
			aria-label={appStrings.photo}
		/>
	);
}

/** Brings a face into the middle, as far as there is photo around it. */
function closeTo({ box }: FoundFace): string {
	const zoom = Math.min(4, Math.max(1, 0.55 / Math.max(box.width, box.height)));
	const [across, down] = [box.x + box.width / 2, box.y + box.height / 2].map(
		(middle) => Math.min(0, Math.max(1 - zoom, 0.5 - middle * zoom)),
	);
	return `translate(${100 * (across ?? 0)}%, ${100 * (down ?? 0)}%) scale(${zoom})`;
}

interface FaceButtonProps {
	face: FoundFace;
	onClick: () => void;
}

function FaceButton({ face: { box }, onClick }: FaceButtonProps) {
	const percent = (share: number) => `${100 * share}%`;
	return (
		<button
			type="button"
			className={styles.face}
			aria-label={appStrings.face}
			style={{
				left: percent(box.x),
				top: percent(box.y),
				width: percent(box.width),
				height: percent(box.height),
			}}
			onClick={onClick}
		/>
	);
}
