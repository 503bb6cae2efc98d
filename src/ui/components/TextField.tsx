import type { ComponentProps } from "react";
import type { IconName } from "../icons/drawings.ts";
import { Icon } from "../icons/Icon.tsx";
import styles from "./TextField.module.css";

interface TextFieldProps
	extends Omit<ComponentProps<"input">, "onChange" | "value" | "ref"> {
	/** Says what belongs here. */
	placeholder: string;
	value: string;
	onChange: (value: string) => void;
	icon?: IconName;
	/** More than one line of text. */
	rows?: number;
}

export function TextField({
	value,
	onChange,
	icon,
	rows,
	placeholder,
	...rest
}: TextFieldProps) {
	const shared = {
		value,
		placeholder,
		className: styles.input,
		"aria-label": placeholder,
		dir: "auto",
	} as const;
	return (
		<div className={styles.box}>
			{icon && <Icon name={icon} size={20} className={styles.icon} />}
			{rows ? (
				<textarea
					{...(rest as ComponentProps<"textarea">)}
					{...shared}
					rows={rows}
					onChange={(event) => onChange(event.currentTarget.value)}
				/>
			) : (
				<input
					{...rest}
					{...shared}
					onChange={(event) => onChange(event.currentTarget.value)}
				/>
			)}
		</div>
	);
}
