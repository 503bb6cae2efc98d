import { useRef, useState } from "react";
import { codeLength, type MailedLink } from "../../protocol/mailedLinks.ts";
import { readMailedLink } from "../backend/account/account.ts";
import { AccountError } from "../backend/account/accountErrors.ts";
import { appStrings } from "../l10n/appStrings.ts";
import { TextField } from "../ui/components/TextField.tsx";
import { processUi } from "../ui/process/processUi.ts";
import styles from "./AccountPage.module.css";

interface CodeFormProps {
	/** Where the mail with the code went. */
	address: string;
	onLink: (link: MailedLink) => void;
}

/** For who reads the mail where its link can't reach this app: on another device, or in another browser. */
export function CodeForm({ address, onLink }: CodeFormProps) {
	const [text, setText] = useState("");
	const field = useRef<HTMLInputElement & HTMLTextAreaElement>(null);
	const read = (code: string) =>
		processUi(async () => {
			const link = await readMailedLink(code);
			// A mail that went elsewhere is about another account.
			if (link.email !== address.trim().toLowerCase())
				throw new AccountError("INVALID_TOKEN");
			return link;
		});
	return (
		<form className={styles.form} onSubmit={(event) => event.preventDefault()}>
			<TextField
				ref={field}
				label={appStrings.orTypeCode}
				inputMode="numeric"
				autoComplete="one-time-code"
				placeholder={inPairs("0".repeat(codeLength))}
				value={inPairs(text)}
				onChange={async (typed) => {
					const digits = digitsIn(typed).slice(0, codeLength);
					setText(digits);
					if (digits.length < codeLength || digits === text) return;
					const link = await read(digits);
					if (link) return onLink(link);
					setText("");
					field.current?.focus();
				}}
			/>
		</form>
	);
}

/** As it stands in the mail. */
export const inPairs = (code: string) => code.replace(/^.{4}(?=.)/, "$& ");

/** Also those of Arabic and Hindi keyboards. */
function digitsIn(text: string): string {
	const isDigit = (code: number) => /\p{Nd}/u.test(String.fromCodePoint(code));
	return Array.from(text.matchAll(/\p{Nd}/gu), ([digit]) => {
		const code = digit.codePointAt(0) as number;
		let zero = code;
		while (isDigit(zero - 1)) zero--;
		return code - zero;
	}).join("");
}
