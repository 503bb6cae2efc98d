import { useEffect, useState } from "react";
import { type PageName, pagesPath } from "../../../protocol/pages.ts";
import { askServer } from "../../backend/askServer.ts";
import { appLanguage } from "../../l10n/appLocale.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import { keepWordsWhole } from "../../l10n/wholeWords.ts";
import { Button } from "../../ui/components/Button.tsx";
import { Spinner } from "../../ui/components/Spinner.tsx";
import { AppScreenScaffold } from "../../ui/screen/AppScreenScaffold.tsx";
import { TopBar } from "../../ui/screen/TopBar.tsx";
import styles from "./PageScreen.module.css";
import { WrittenPage } from "./WrittenPage.tsx";

interface PageScreenProps {
	title: string;
	name: PageName;
}

/** One of the pages that the operator has written. */
export default function PageScreen({ title, name }: PageScreenProps) {
	const [text, setText] = useState<string | null>();
	useEffect(() => {
		if (text === undefined) readPage(name).then(setText, () => setText(null));
	}, [name, text]);
	return (
		<AppScreenScaffold narrow bar={<TopBar title={title} />}>
			{text ? (
				<WrittenPage text={text} />
			) : (
				<div className={styles.empty}>
					{text === undefined ? (
						<Spinner />
					) : (
						<>
							<p>{appStrings.noInternetConnection}</p>
							<Button kind="tonal" onClick={() => setText(undefined)}>
								{appStrings.retry}
							</Button>
						</>
					)}
				</div>
			)}
		</AppScreenScaffold>
	);
}

async function readPage(name: PageName): Promise<string> {
	const language = appLanguage();
	const response = await askServer(`${pagesPath}${name}?${language}`);
	if (!response.ok) throw new Error(`The server answered ${response.status}`);
	return keepWordsWhole(await response.text());
}
