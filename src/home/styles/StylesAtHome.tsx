import { StyleRow } from "./StyleRow.tsx";
import { useStyles } from "./useStyles.ts";

const mostStyles = 8;

/** Some styles of every kind. */
export default function StylesAtHome() {
	const { catalog, canWish } = useStyles();
	if (typeof catalog !== "object") return null;
	const items = catalog.sections
		.flatMap(({ items }) => items.map((item, turn) => ({ item, turn })))
		.sort((a, b) => a.turn - b.turn)
		.map(({ item }) => item);
	return <StyleRow items={items.slice(0, mostStyles)} canWish={canWish} />;
}
