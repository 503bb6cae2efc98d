import { useCatalog } from "../../content/catalog/useCatalog.ts";
import { drawnSections, styleCatalog } from "../../media/style/restyleMedia.ts";
import { StyleRow } from "./StyleRow.tsx";

const most = 8;

/** Some styles of every kind. */
export default function StylesAtHome() {
	const { catalog } = useCatalog(styleCatalog, drawnSections);
	if (typeof catalog !== "object") return null;
	const items = catalog.sections
		.flatMap(({ items }) => items.map((item, turn) => ({ item, turn })))
		.sort((a, b) => a.turn - b.turn)
		.map(({ item }) => item);
	return <StyleRow items={items.slice(0, most)} />;
}
