import { createContext, useContext } from "react";
import type { TemplateApply } from "./templateApply.ts";

export const ApplyContext = createContext<TemplateApply | undefined>(undefined);

/** The filled template that the surrounding screen has open. */
export function useApply(): TemplateApply {
	const apply = useContext(ApplyContext);
	if (!apply) throw new Error("No template is open here");
	return apply;
}
