import { ToolIconButton } from "../../ui/components/ToolIconButton.tsx";
import { type CropFormat, cropFormats } from "./cropFormats.ts";

interface CropFormatButtonsProps {
	/** Other buttons beside them may be chosen, too. */
	chosen: string;
	onChoose: (format: CropFormat) => void;
}

/** One for each shape that a crop can have, for a strip. */
export function CropFormatButtons({
	chosen,
	onChoose,
}: CropFormatButtonsProps) {
	return (Object.keys(cropFormats) as CropFormat[]).map((name) => (
		<ToolIconButton
			key={name}
			icon={name}
			selected={name === chosen}
			onClick={() => onChoose(name)}
		/>
	));
}
