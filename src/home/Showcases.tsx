import { whoDoes } from "../jobs/whoDoes.ts";
import { appStrings } from "../l10n/appStrings.ts";
import { runtimeStore } from "../platform/preferences/stores.ts";
import { useNotifier } from "../ui/useNotifier.ts";
import {
	eraserFilms,
	lookFilms,
	offeredFilms,
	renewingFilms,
	textFilms,
} from "./demoFilms.ts";
import { Showcase } from "./Showcase.tsx";

/** What the editors' tools do, by their kinds. */
export function Showcases() {
	// What the server can do is known a moment after the start.
	useNotifier(runtimeStore);
	const writesCaptions = whoDoes("/video/captions");
	const renewing = offeredFilms(renewingFilms);
	return (
		<>
			{renewing.length > 0 && (
				<Showcase
					title={appStrings.homeRenewSection}
					// It names all of them.
					subtitle={
						renewing.length === renewingFilms.length
							? appStrings.homeRenewSubtitle
							: undefined
					}
					films={renewing}
				/>
			)}
			<Showcase
				title={appStrings.homeTextSection}
				subtitle={
					writesCaptions
						? appStrings.homeTextSubtitle
						: appStrings.homeWordsSubtitle
				}
				films={offeredFilms(textFilms)}
			/>
			<Showcase
				title={appStrings.homeLooksSection}
				subtitle={appStrings.homeLooksSubtitle}
				films={lookFilms}
			/>
			<Showcase
				title={appStrings.homeEraserSection}
				subtitle={appStrings.homeEraserSubtitle}
				films={eraserFilms}
			/>
		</>
	);
}
