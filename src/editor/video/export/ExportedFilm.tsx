import { appStrings } from "../../../l10n/appStrings.ts";
import { useMediaUrl } from "../../../media/view/useMediaUrl.ts";
import { formatFileSize } from "../../../ui/formatFileSize.ts";
import { formatMinutesSeconds } from "../../../ui/formatMinutesSeconds.ts";
import { SaveAndShare } from "../../SaveAndShare.tsx";
import screen from "./ExportScreen.module.css";
import { canvasOf, expectedFilm } from "./exportChoices.ts";
import type { ExportRun } from "./exportRun.ts";
import { PostAsTemplate } from "./PostAsTemplate.tsx";

interface ExportedFilmProps {
	run: ExportRun;
	film: { path: string; bytes: number };
	offersTemplate: boolean;
}

/** The finished film, to be looked at, saved and shared. */
export function ExportedFilm({
	run: { session, settings },
	film: { path, bytes },
	offersTemplate,
}: ExportedFilmProps) {
	const url = useMediaUrl(path);
	const { durationSec, project } = session;
	const size = expectedFilm(settings, canvasOf(project.value), durationSec);
	return (
		<main className={screen.content}>
			<div className={screen.picture}>
				{url && (
					// Its words, if any, are part of the picture.
					// biome-ignore lint/a11y/useMediaCaption: see above
					<video
						src={url}
						width={size.width}
						height={size.height}
						controls
						playsInline
					/>
				)}
			</div>
			<div className={screen.words}>
				<h1>{appStrings.filmReady}</h1>
				<p>
					<bdi dir="ltr">
						{size.width} × {size.height}
					</bdi>{" "}
					· {formatMinutesSeconds(durationSec)} · {formatFileSize(bytes)}
				</p>
			</div>
			<div className={screen.buttons}>
				<SaveAndShare type="videoEdit" path={path} />
				{offersTemplate && <PostAsTemplate session={session} />}
			</div>
		</main>
	);
}
