/*
 * Asks for an email address, a password and, if wanted, a name, and passes them to the caller's
 * onSubmit. The dialog stays open and locked while that runs.
 */
import { useState } from "react";
import { Button } from "../ui/components/Button.tsx";
import { TextField } from "../ui/components/TextField.tsx";
import { DialogFrame } from "../ui/overlay/DialogFrame.tsx";
import { useLayer } from "../ui/overlay/useLayer.ts";
import { succeeds } from "../ui/process/processUi.ts";
import page from "./ConsolePage.module.css";

export interface Credentials {
	name: string;
	email: string;
	password: string;
}

interface CredentialsDialogProps {
	title: string;
	action: string;
	/**
	 * Without it the name field is left out, and onSubmit gets an empty name.
	 */
	asksName?: boolean;
	/**
	 * The promise must reject when the attempt fails, as the dialog closes once it has succeeded.
	 */
	onSubmit: (credentials: Credentials) => Promise<void>;
}

/** Closes with true once it has worked; until then the user can mend what is wrong. */
export function CredentialsDialog({
	title,
	action,
	asksName,
	onSubmit,
}: CredentialsDialogProps) {
	const { close } = useLayer<boolean>();
	const [name, setName] = useState("");
	const [email, setEmail] = useState("");
	const [password, setPassword] = useState("");
	const [isBusy, setBusy] = useState(false);
	const submit = async () => {
		setBusy(true);
		// What was typed lives in the state above, so it is still there after a failure. The
		// fields are unlocked in both cases, before the result is looked at.
		const isDone = await succeeds(() => onSubmit({ name, email, password }));
		setBusy(false);
		if (isDone) close(true);
	};
	return (
		<DialogFrame width={420}>
			<form
				className={page.content}
				onSubmit={(event) => {
					// Otherwise the browser would send the form itself and load the page anew.
					event.preventDefault();
					void submit();
				}}
			>
				<h2>{title}</h2>
				{asksName && (
					<TextField
						label="Name"
						value={name}
						onChange={setName}
						disabled={isBusy}
						autoCapitalize="words"
					/>
				)}
				<TextField
					label="Email"
					type="email"
					value={email}
					onChange={setEmail}
					disabled={isBusy}
				/>
				<TextField
					label="Password"
					type="password"
					value={password}
					onChange={setPassword}
					disabled={isBusy}
				/>
				<div className={page.buttons}>
					<Button
						kind="plain"
						tone="neutral"
						disabled={isBusy}
						onClick={() => close()}
					>
						Cancel
					</Button>
					<Button type="submit" busy={isBusy}>
						{action}
					</Button>
				</div>
			</form>
		</DialogFrame>
	);
}
