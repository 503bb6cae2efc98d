import { type ComponentProps, type ReactNode, useState } from "react";
import { Button } from "../ui/components/Button.tsx";
import { TextField } from "../ui/components/TextField.tsx";
import styles from "./CredentialForm.module.css";

export interface CredentialField
	extends Pick<
		ComponentProps<"input">,
		"type" | "autoComplete" | "placeholder"
	> {
	name: string;
	label: string;
	initial?: string;
	/** What is wrong with the text, given those of all fields. */
	check: (
		text: string,
		texts: Readonly<Record<string, string>>,
	) => string | undefined;
}

interface CredentialFormProps {
	fields: readonly CredentialField[];
	submitLabel: string;
	onSubmit: (texts: Readonly<Record<string, string>>) => void;
	/** Between the fields and the button. */
	children?: ReactNode;
}

/** Fields that say what is wrong once they were left, and a button that waits for all of them. */
export function CredentialForm({
	fields,
	submitLabel,
	onSubmit,
	children,
}: CredentialFormProps) {
	const [texts, setTexts] = useState<Record<string, string>>(() =>
		Object.fromEntries(fields.map(({ name, initial = "" }) => [name, initial])),
	);
	const [left, setLeft] = useState<readonly string[]>([]);
	const textOf = (name: string) => texts[name] ?? "";
	const isReady = fields.every(
		({ name, check }) => textOf(name) && !check(textOf(name), texts),
	);
	return (
		<form
			className={styles.form}
			onSubmit={(event) => {
				event.preventDefault();
				if (isReady) onSubmit(texts);
			}}
		>
			{fields.map(({ name, check, initial: _, ...field }) => (
				<TextField
					{...field}
					key={name}
					name={name}
					error={left.includes(name) ? check(textOf(name), texts) : undefined}
					value={textOf(name)}
					onChange={(text) => setTexts({ ...texts, [name]: text })}
					onBlur={() => setLeft([...left, name])}
					// It would send the form: whoever can't yet hears why.
					onKeyDown={({ key }) => key === "Enter" && setLeft([...left, name])}
				/>
			))}
			{children}
			<Button type="submit" size="large" wide disabled={!isReady}>
				{submitLabel}
			</Button>
		</form>
	);
}
