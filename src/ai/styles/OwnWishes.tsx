import { askForWish } from "../../home/styles/askForWish.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import { SavedWishes } from "../../media/style/SavedWishes.tsx";
import { savedFilters } from "../../media/style/savedFilters.ts";
import { Button } from "../../ui/components/Button.tsx";
import { Strip } from "../../ui/components/Strip.tsx";
import { useValue } from "../../ui/useNotifier.ts";

interface OwnWishesProps {
	/** A prompt of the user's own, if that is what holds. */
	chosen: string | undefined;
	onChoose: (prompt: string) => void;
}

/** What users ask a model for in their own words, and have asked for before. */
export function OwnWishes({ chosen, onChoose }: OwnWishesProps) {
	const filters = useValue(savedFilters);
	const write = async () => {
		const prompt = await askForWish(chosen);
		if (prompt) onChoose(prompt);
	};
	const isNew = chosen && !filters.some(({ prompt }) => prompt === chosen);
	return (
		<Strip label={appStrings.customEdit} selected={chosen}>
			<Button
				size="small"
				kind="tonal"
				tone={isNew ? undefined : "neutral"}
				icon="edit"
				onClick={write}
			>
				{appStrings.customEdit}
			</Button>
			<SavedWishes chosen={chosen} onChoose={onChoose} />
		</Strip>
	);
}
