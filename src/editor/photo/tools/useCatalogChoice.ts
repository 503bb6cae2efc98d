import { useState } from "react";
import { CatalogChoice } from "../../../content/catalog/catalogChoice.ts";
import { useBeforeKeep } from "../../tools/useBeforeKeep.ts";
import { usePhotoSession } from "../usePhotoSession.ts";

/** For the catalog of an open tool: ✓ waits for a choice that still has to come. */
export function useCatalogChoice(): CatalogChoice {
	const { toolbox } = usePhotoSession();
	const [choice] = useState(() => new CatalogChoice());
	useBeforeKeep(toolbox, () => choice.whenChosen());
	return choice;
}
