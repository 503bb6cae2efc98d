import {
	type ComponentProps,
	type ReactNode,
	type Ref,
	useId,
	useLayoutEffect,
} from "react";
import { caretToEnd } from "../caretToEnd.ts";
import { fitText } from "../fitText.ts";
import type { IconName } from "../icons/drawings.ts";
import { Icon } from "../icons/Icon.tsx";
import { classNames } from "./classNames.ts";
import styles from "./TextField.module.css";

interface TextFieldProps
	extends Omit<ComponentProps<"input">, "onChange" | "value" | "ref"> {
	/** Above the field; without it, give a `placeholder` that says as much. */
	label?: string;
	value: string;
	onChange: (value: string) => void;
	/** What is wrong, in words that help to mend it. */
	error?: string;
	/** A line below, while nothing is wrong. */
	hint?: string;
	icon?: IconName;
	/** A button at the end, such as "clear" or "show password". */
	trailing?: ReactNode;
	/** More than one line of text. */
	rows?: number;
	/** The lines that are seen follow the text, up to the height that the style allows. */
	grows?: boolean;
	ref?: Ref<HTMLInputElement & HTMLTextAreaElement>;
}

export function TextField({
	label,
	value,
	onChange,
	error,
	hint,
	icon,
	trailing,
	rows,
	grows,
	placeholder,
	ref,
	...rest
}: TextFieldProps) {
	const id = useId();
	const note = error ?? hint;
	// biome-ignore lint/correctness/useExhaustiveDependencies: the field holds the value
	useLayoutEffect(() => {
		if (grows) fitText(document.getElementById(id));
	}, [grows, id, value]);
	const { autoFocus } = rest;
	useLayoutEffect(() => {
		if (autoFocus) caretToEnd(document.getElementById(id));
	}, [autoFocus, id]);
	const shared = {
		id,
		value,
		placeholder,
		className: styles.input,
		"aria-label": label ? undefined : placeholder,
		"aria-invalid": error ? true : undefined,
		"aria-describedby": note ? `${id}-note` : undefined,
		// An empty field runs as the app's language does.
		dir: value ? "auto" : undefined,
	} as const;
	return (
		<div className={classNames(styles.field, error && styles.invalid)}>
			{label && (
				<label className={styles.label} htmlFor={id}>
					{label}
				</label>
			)}
			<div className={styles.box}>
				{icon && <Icon name={icon} size={20} className={styles.icon} />}
				{rows ? (
					<textarea
						{...(rest as ComponentProps<"textarea">)}
						{...shared}
						ref={ref}
						rows={rows}
						onChange={(event) => onChange(event.currentTarget.value)}
					/>
				) : (
					<input
						{...rest}
						{...shared}
						ref={ref}
						onChange={(event) => onChange(event.currentTarget.value)}
					/>
				)}
				{trailing}
			</div>
			{note && (
				<p id={`${id}-note`} className={styles.note} aria-live="polite">
					{note}
				</p>
			)}
		</div>
	);
}
