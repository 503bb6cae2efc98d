import { appStrings } from "../../../l10n/appStrings.ts";
import { Button } from "../../../ui/components/Button.tsx";
import { EmptyState } from "../../../ui/components/EmptyState.tsx";
import screen from "./ExportScreen.module.css";
import { exportFailureText } from "./exportFailureText.ts";

interface ExportFailureProps {
	error: unknown;
	onTryAgain: () => void;
}

export function ExportFailure({ error, onTryAgain }: ExportFailureProps) {
	return (
		<div className={screen.picture}>
			<EmptyState
				icon="warning"
				title={appStrings.exportFailedTitle}
				text={exportFailureText(error)}
				action={<Button onClick={onTryAgain}>{appStrings.retry}</Button>}
			/>
		</div>
	);
}
