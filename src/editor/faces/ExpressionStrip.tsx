import type { Expression } from "../../../engine/photo/retouch/face/expression.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import { Strip } from "../../ui/components/Strip.tsx";
import { ToolIconButton } from "../../ui/components/ToolIconButton.tsx";
import type { IconName } from "../../ui/icons/drawings.ts";

/** Icons carry the names. */
const icons: Readonly<Record<Expression, IconName>> = {
	smile: "moodSmile",
	bigSmile: "moodHappy",
	surprised: "moodSurprised",
	doubtful: "moodDoubtful",
};

interface ExpressionStripProps {
	/** What suits the face; nothing as long as that isn't known. */
	fitting: readonly Expression[] | undefined;
	chosen: Expression | undefined;
	disabled?: boolean;
	onChoose: (expression: Expression) => void;
}

/** The expressions that a face can have. */
export const ExpressionStrip = ({
	fitting,
	chosen,
	disabled = false,
	onChoose,
}: ExpressionStripProps) => (
	<Strip label={appStrings.emotion} selected={chosen}>
		{(fitting ?? (Object.keys(icons) as Expression[])).map((name) => (
			<ToolIconButton
				key={name}
				icon={icons[name]}
				selected={name === chosen}
				disabled={disabled || !fitting}
				onClick={() => onChoose(name)}
			/>
		))}
	</Strip>
);
