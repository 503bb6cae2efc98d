/*
 * Shows a form in a dialog and closes its layer with the new value, or with none when cancelled.
 * The type of the given value picks the form: two rows for a boolean, which close at once, or a
 * text field with a Save button for numbers and strings.
 */
import { useState } from "react";
import { Button } from "../ui/components/Button.tsx";
import { ListRow } from "../ui/components/ListRow.tsx";
import { TextField } from "../ui/components/TextField.tsx";
import { DialogFrame } from "../ui/overlay/DialogFrame.tsx";
import { useLayer } from "../ui/overlay/useLayer.ts";
import page from "./ConsolePage.module.css";
import type { ConfigValue } from "./overrides.ts";

/** Asks for another value of the same type. */
export function EditValue({
	name,
	value,
}: {
	name: string;
	value: ConfigValue;
}) {
	const { close } = useLayer<ConfigValue>();
	// Holds the field's raw text also for numbers, so that half-typed input such as "-" can stand
	// while one types.
	const [text, setText] = useState(String(value));
	const isNumber = typeof value === "number";
	// Takes " 42 " and "-7", but not "", "1.5" or "1e3".
	const isWhole = /^[+-]?\d+$/.test(text.trim());
	const cancel = (
		<Button kind="plain" tone="neutral" onClick={() => close()}>
			Cancel
		</Button>
	);
	return (
		<DialogFrame width={420}>
			<form
				className={page.content}
				onSubmit={(event) => {
					// Without this the browser would send the form itself and load the page anew.
					event.preventDefault();
					// A string is handed over just as typed, even empty. A number that isn't whole
					// leaves the dialog open with its error.
					if (!isNumber) close(text);
					else if (isWhole) close(Number(text));
				}}
			>
				<h2>Edit "{name}"</h2>
				{typeof value === "boolean" ? (
					<>
						<p>Select a value:</p>
						{[true, false].map((choice) => (
							<ListRow
								key={String(choice)}
								title={String(choice)}
								selected={choice === value}
								onClick={() => close(choice)}
							/>
						))}
						{cancel}
					</>
				) : (
					<>
						<TextField
							value={text}
							onChange={setText}
							rows={isNumber ? undefined : 3}
							inputMode={isNumber ? "numeric" : undefined}
							placeholder={
								isNumber ? "Enter integer value" : "Enter string value"
							}
							error={
								isNumber && !isWhole ? "This is no whole number" : undefined
							}
						/>
						<div className={page.buttons}>
							{cancel}
							<Button type="submit">Save</Button>
						</div>
					</>
				)}
			</form>
		</DialogFrame>
	);
}
