import type { JobRoute } from "../../protocol/jobs.ts";
import { whoDoes } from "../jobs/whoDoes.ts";
import { appStrings } from "../l10n/appStrings.ts";
import { visiblePhoto } from "../media/gallery/pickPhoto.ts";
import { runtimeStore } from "../platform/preferences/stores.ts";
import type { Feature } from "../project/feature.ts";
import type { AppPage } from "../ui/routes/appPage.ts";
import { navigateToRoute } from "../ui/routes/routes.tsx";
import { useNotifier } from "../ui/useNotifier.ts";
import styles from "./AiTools.module.css";
import { tryTool } from "./picker/tryTool.ts";

interface AiTool {
	page: AppPage;
	label: "cutout" | "emotion" | "enhance" | "parallax";
	/** Who does it; none for what every phone can. */
	route?: JobRoute;
	/** Begins with a photo, which is chosen with the tap; a film opens in the editor with this tool. */
	forFilms?: Feature;
	/** The pictures that show what it does. */
	before: string;
	after?: string;
	effect: "motion" | "cutout" | "enhance" | "emotion";
}

const tools: readonly AiTool[] = [
	{
		page: "page_parallax",
		label: "parallax",
		route: "/image/parallax",
		before: "dog",
		after: "dogAlone",
		effect: "motion",
	},
	{
		page: "dialog_init_remove_background",
		label: "cutout",
		forFilms: "cut",
		before: "parrot",
		after: "parrotAlone",
		effect: "cutout",
	},
	{
		page: "page_init_enhancer",
		label: "enhance",
		route: "/image/enhance",
		before: "flower",
		effect: "enhance",
	},
	{
		page: "page_init_face_emotions",
		label: "emotion",
		route: "/image/emotions",
		before: "sad",
		after: "smile",
		effect: "emotion",
	},
];

/** The tools that make something new of one photo; only those that somebody here can do. */
export function AiTools() {
	// What the server can do is known a moment after the start.
	useNotifier(runtimeStore);
	const offered = tools.filter(({ route }) => !route || whoDoes(route));
	return (
		<section className={styles.tools} aria-label={appStrings.exploreTools}>
			{offered.map((tool) => (
				<button
					key={tool.page}
					type="button"
					className={styles.tool}
					onClick={() => void open(tool)}
				>
					<span className={styles[tool.effect]}>
						<img src={`/assets/ai/${tool.before}.webp`} alt="" />
						<img src={`/assets/ai/${tool.after ?? tool.before}.webp`} alt="" />
					</span>
					{appStrings[tool.label]}
				</button>
			))}
		</section>
	);
}

async function open({ page, forFilms }: AiTool): Promise<void> {
	if (!forFilms) return navigateToRoute(page);
	await tryTool(forFilms, async (picked) => {
		const photo = await visiblePhoto(picked);
		if (photo) await navigateToRoute(page, { photo });
	});
}
