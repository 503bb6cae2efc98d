import { useState } from "react";
import { appStrings } from "../../l10n/appStrings.ts";
import { Button } from "../components/Button.tsx";
import { TextField } from "../components/TextField.tsx";
import styles from "./DialogFrame.module.css";
import { DialogFrame } from "./DialogFrame.tsx";
import { showAppDialog } from "./dialogs.ts";
import { useLayer } from "./useLayer.ts";

interface Question {
	title: string;
	message?: string;
	confirmLabel?: string;
	dismissLabel?: string;
	/** Leads to more about it, and back to the question. */
	more?: { label: string; onClick: () => void };
	/** The confirmed action takes something away for good. */
	danger?: boolean;
}

/** Asks before something is done; true when the user confirms. */
export async function showTwoActionDialog(
	question: Question,
): Promise<boolean> {
	return (await showAppDialog<boolean>(<TwoActions {...question} />)) ?? false;
}

function TwoActions(question: Question) {
	const { close } = useLayer<boolean>();
	return (
		<DialogFrame width={420}>
			<h2 className={styles.title}>{question.title}</h2>
			{question.message && <p className={styles.message}>{question.message}</p>}
			{question.more && (
				<p className={styles.message}>
					<Button kind="plain" size="small" onClick={question.more.onClick}>
						{question.more.label}
					</Button>
				</p>
			)}
			<div className={styles.buttons}>
				<Button kind="tonal" tone="neutral" onClick={() => close(false)}>
					{question.dismissLabel ?? appStrings.cancel}
				</Button>
				<Button
					tone={question.danger ? "danger" : "accent"}
					onClick={() => close(true)}
				>
					{question.confirmLabel ?? appStrings.confirm}
				</Button>
			</div>
		</DialogFrame>
	);
}

/** Tells what the user has to read before they go on. */
export function showMessageDialog(
	message: Required<Pick<Question, "title" | "message">>,
): Promise<void> {
	return showAppDialog((close) => (
		<DialogFrame width={420}>
			<h2 className={styles.title}>{message.title}</h2>
			<p className={styles.message}>{message.message}</p>
			<div className={styles.buttons}>
				<Button onClick={() => close()}>{appStrings.ok}</Button>
			</div>
		</DialogFrame>
	));
}

interface TextQuestion {
	title: string;
	/** What the field holds at first, selected. */
	text?: string;
	placeholder?: string;
	confirmLabel?: string;
	maxLength?: number;
	/** Room for more than a line of text. */
	rows?: number;
}

/** Asks for a text; nothing when the user cancels. */
export function showTextInputDialog(
	question: TextQuestion,
): Promise<string | undefined> {
	return showAppDialog<string>(<TextInput {...question} />);
}

function TextInput({
	title,
	text: initial = "",
	placeholder = title,
	confirmLabel = appStrings.done,
	maxLength,
	rows,
}: TextQuestion) {
	const { close } = useLayer<string>();
	const [text, setText] = useState(initial);
	return (
		<DialogFrame width={420}>
			<form
				onSubmit={(event) => {
					event.preventDefault();
					if (text.trim()) close(text.trim());
				}}
			>
				<h2 className={styles.title}>{title}</h2>
				<div className={styles.field}>
					<TextField
						value={text}
						onChange={setText}
						placeholder={placeholder}
						maxLength={maxLength}
						rows={rows}
						enterKeyHint="done"
						// The dialog is there for this field alone.
						autoFocus
						onFocus={(event) => event.currentTarget.select()}
					/>
				</div>
				<div className={styles.buttons}>
					<Button kind="tonal" tone="neutral" onClick={() => close()}>
						{appStrings.cancel}
					</Button>
					<Button type="submit" disabled={!text.trim()}>
						{confirmLabel}
					</Button>
				</div>
			</form>
		</DialogFrame>
	);
}
