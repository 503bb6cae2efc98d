import { type ReactNode, useState } from "react";
import { appStrings } from "../l10n/appStrings.ts";
import { Button } from "../ui/components/Button.tsx";
import { DialogFrame } from "../ui/overlay/DialogFrame.tsx";
import { useLayer } from "../ui/overlay/useLayer.ts";
import { handleProcessUiError } from "../ui/process/processUi.ts";
import styles from "./WriteDialog.module.css";

interface WriteDialogProps {
	title: string;
	sendLabel: string;
	/** Nothing can be sent yet. */
	isEmpty?: boolean;
	send: () => Promise<void>;
	children: ReactNode;
}

/** Some words for the operator. It closes with true once they have arrived, and keeps them until then. */
export function WriteDialog({
	title,
	sendLabel,
	isEmpty,
	send,
	children,
}: WriteDialogProps) {
	const layer = useLayer<boolean>();
	const [isBusy, setBusy] = useState(false);
	const submit = async () => {
		setBusy(true);
		try {
			await send();
			layer.close(true);
		} catch (error) {
			setBusy(false);
			await handleProcessUiError(error);
		}
	};
	return (
		<DialogFrame>
			<form
				className={styles.form}
				onSubmit={(event) => {
					event.preventDefault();
					if (!isBusy) void submit();
				}}
			>
				<h2>{title}</h2>
				{children}
				<div className={styles.buttons}>
					<Button kind="tonal" tone="neutral" onClick={() => layer.close()}>
						{appStrings.cancel}
					</Button>
					<Button type="submit" busy={isBusy} disabled={isEmpty}>
						{sendLabel}
					</Button>
				</div>
			</form>
		</DialogFrame>
	);
}
