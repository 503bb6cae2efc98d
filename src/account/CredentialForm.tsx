import { type ComponentProps, type ReactNode, useId, useState } from "react";
import { MainButton } from "./AccountPage.tsx";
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
	const id = useId();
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
			{fields.map(({ name, label, check, initial: _, ...input }) => {
				const error = left.includes(name)
					? check(textOf(name), texts)
					: undefined;
				return (
					<div key={name} className={styles.field}>
						<label htmlFor={id + name}>{label}</label>
						<input
							{...input}
							id={id + name}
							name={name}
							className={styles.input}
							dir={input.type === "text" ? "auto" : "ltr"}
							aria-invalid={error ? true : undefined}
							aria-describedby={error && `${id}${name}-error`}
							value={textOf(name)}
							onChange={({ currentTarget }) =>
								setTexts({ ...texts, [name]: currentTarget.value })
							}
							onBlur={() => setLeft([...left, name])}
						/>
						{error && <em id={`${id}${name}-error`}>{error}</em>}
					</div>
				);
			})}
			{children}
			<MainButton type="submit" disabled={!isReady}>
				{submitLabel}
			</MainButton>
		</form>
	);
}
