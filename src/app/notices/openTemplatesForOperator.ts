import { lookParameter } from "../../../protocol/templates/templates.ts";
import { followParameter } from "../../account/appLink.ts";
import { noteOperatorsKey } from "../../templates/snapshot/operatorsKeys.ts";
import { navigateToRoute } from "../../ui/routes/routes.tsx";

/** Whoever decides what everybody sees tries it out like everybody. */
export const openTemplatesForOperator = (): void =>
	followParameter(lookParameter, async (look) => {
		const [tid = "", key = ""] = look.split(".");
		noteOperatorsKey(tid, key);
		await navigateToRoute("page_template_slot_picker", { tid });
	});
