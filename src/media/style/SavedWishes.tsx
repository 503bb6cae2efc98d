/*
 * Offers the saved prompts as buttons and hands the tapped one to its parent. The list is read
 * anew when this appears, and later changes arrive through the `savedFilters` notifier.
 */
import { useEffect } from "react";
import { Button } from "../../ui/components/Button.tsx";
import { useValue } from "../../ui/useNotifier.ts";
import { loadSavedFilters, savedFilters } from "./savedFilters.ts";

interface SavedWishesProps {
	chosen: string | undefined;
	onChoose: (prompt: string) => void;
}

/** What somebody has asked a model for in their own words, the newest first. */
export function SavedWishes({ chosen, onChoose }: SavedWishesProps) {
	const filters = useValue(savedFilters);
	useEffect(() => {
		void loadSavedFilters();
	}, []);
	// New wishes are added at the end of the list, so a reversed copy puts them first.
	return filters.toReversed().map(({ id, name, prompt }) => (
		<Button
			key={id}
			size="small"
			kind="tonal"
			tone={prompt === chosen ? undefined : "neutral"}
			onClick={() => onChoose(prompt)}
		>
			{name}
		</Button>
	));
}
