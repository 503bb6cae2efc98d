/*
 * Shows the form for giving away a film once the shown editor session belongs to the requested
 * project, and a spinner until then. Alongside, it makes sure that somebody is signed in, and
 * closes its layer when the sign-in sheet ends without success. The two run independently, so the
 * form can appear before signing in is settled.
 */
import { useEffect } from "react";
import { openSignInSheet } from "../../account/signIn.tsx";
import { ensureSignedIn, isSignedIn } from "../../backend/account/account.ts";
import { shownSession } from "../../editor/video/openSession.ts";
import { EditorSessionContext } from "../../editor/video/useEditorSession.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import { Spinner } from "../../ui/components/Spinner.tsx";
import { useLayer } from "../../ui/overlay/useLayer.ts";
import { neverCovers, processUi } from "../../ui/process/processUi.ts";
import { TopBar } from "../../ui/screen/TopBar.tsx";
import { useLogScreen } from "../../ui/screen/useLogScreen.ts";
import { useValue } from "../../ui/useNotifier.ts";
import { GiveForm } from "./GiveForm.tsx";
import styles from "./GiveScreen.module.css";

/** Lets the film of the open editor become a template; it lies over that editor. */
export default function GiveScreen({
	projectFolder,
}: {
	projectFolder: string;
}) {
	const layer = useLayer();
	const session = useValue(shownSession);
	// The shown session may be absent or belong to another project; comparing folders keeps the
	// form from working on the wrong film.
	const isThere = session?.projectFolder === projectFolder;
	useLogScreen("savtpl_init");
	useEffect(() => {
		let hasLeft = false;
		// First of all: what is written here would be lost on the way to another service.
		const signIn = async () => {
			await ensureSignedIn();
			// Checked after the wait, since the screen may have gone meanwhile and the sheet would
			// then open over something else.
			if (hasLeft || isSignedIn()) return;
			if (!(await openSignInSheet())) layer.close();
		};
		void processUi(signIn, { delay: neverCovers });
		return () => {
			hasLeft = true;
		};
	}, [layer]);
	return (
		<main className={styles.screen}>
			<TopBar title={appStrings.postAsTemplateTitle} />
			{isThere ? (
				<EditorSessionContext value={session}>
					<GiveForm session={session} />
				</EditorSessionContext>
			) : (
				<div className={styles.opening}>
					<Spinner />
				</div>
			)}
		</main>
	);
}
