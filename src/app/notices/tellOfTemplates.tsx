import { currentAccount } from "../../backend/account/account.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import { logWarning } from "../../platform/log/appLog.ts";
import {
	findAnswered,
	noteAnswered,
} from "../../templates/give/awaitedAnswers.ts";
import {
	overlayPanel,
	showOverlayPanel,
} from "../../ui/overlay/overlayPanel.ts";
import { NewsBanner } from "./NewsBanner.tsx";
import { showOwnTemplate } from "./openNotice.ts";

/** So often an answer is asked for while the app is open. */
const askAgainMs = 60_000;

/** Tells what has become of the user's templates while they use the app: not every phone takes notices. */
export function tellOfTemplates(): void {
	let isAsking = false;
	const tell = async () => {
		if (isAsking || document.hidden || overlayPanel.value) return;
		isAsking = true;
		try {
			const template = await findAnswered();
			if (!template || overlayPanel.value) return;
			const { id, name, status, thumbnailR2Url } = template;
			showOverlayPanel(
				<NewsBanner
					news={
						status === "approved"
							? appStrings.templateApproved
							: appStrings.templateRejected
					}
					picture={thumbnailR2Url ?? ""}
					label={name}
					onOpen={() => showOwnTemplate(id)}
				>
					<bdi>{name}</bdi>
				</NewsBanner>,
				{ id, displayTime: 8000, offset: 56 },
			);
			await noteAnswered(id);
		} catch (error) {
			logWarning("What has become of templates is not known", error);
		} finally {
			isAsking = false;
		}
	};
	for (const news of [currentAccount, overlayPanel]) news.listen(tell);
	document.addEventListener("visibilitychange", tell);
	setInterval(tell, askAgainMs);
	void tell();
}
