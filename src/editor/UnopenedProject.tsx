import { appStrings } from "../l10n/appStrings.ts";
import { ProjectInUseError } from "../project/projectLock.ts";
import { Button } from "../ui/components/Button.tsx";
import { EmptyState } from "../ui/components/EmptyState.tsx";
import { UserMessageError } from "../ui/process/uiErrors.ts";
import styles from "./UnopenedProject.module.css";

interface UnopenedProjectProps {
	failure: unknown;
	onRetry: () => void;
}

/** Says why a project did not open, and lets the user try again. */
export function UnopenedProject({ failure, onRetry }: UnopenedProjectProps) {
	return (
		<div className={styles.place}>
			<EmptyState
				icon="warning"
				title={appStrings.projectDoesNotOpen}
				text={reasonOf(failure)}
				action={<Button onClick={onRetry}>{appStrings.retry}</Button>}
			/>
		</div>
	);
}

function reasonOf(failure: unknown): string {
	if (failure instanceof ProjectInUseError) return appStrings.projectInUse;
	if (failure instanceof UserMessageError) return failure.message;
	return appStrings.projectMediaUnreadable;
}
