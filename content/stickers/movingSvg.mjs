import { movements } from "./movements.mjs";

const steps = 24;
const round = (value) => Math.round(value * 100) / 100;

/** Wraps a drawing into groups that move it; gives its markup and the loop's seconds. */
export function movingSvg(drawing, movement) {
	if (!movement) return { markup: drawing, seconds: 0 };
	const [seconds, placeAt] = movements[movement];
	const places = Array.from({ length: steps + 1 }, (_, i) =>
		placeAt(i / steps),
	);
	const [x, y] = places[0].at ?? [64, 64];
	const values = (read) => places.map(read);
	const group = (content, attributes = "") => `<g${attributes}>${content}</g>`;
	const animated = (content, type, list) =>
		new Set(list).size < 2
			? content
			: group(
					`<animateTransform attributeName="transform" type="${type}" dur="${seconds}s" repeatCount="indefinite" values="${list.join(";")}"/>${content}`,
				);

	let markup = group(drawing, ` transform="translate(${-x} ${-y})"`);
	markup = animated(
		markup,
		"scale",
		values(
			({ scale = 1, scaleX = 1, scaleY = 1 }) =>
				`${round(scale * scaleX)} ${round(scale * scaleY)}`,
		),
	);
	markup = animated(
		markup,
		"skewX",
		values(({ skew = 0 }) => round(skew)),
	);
	markup = animated(
		markup,
		"rotate",
		values(({ turn = 0 }) => round(turn)),
	);
	markup = group(markup, ` transform="translate(${x} ${y})"`);
	markup = animated(
		markup,
		"translate",
		values(({ x = 0, y = 0 }) => `${round(x)} ${round(y)}`),
	);
	const opacities = values(({ opacity = 1 }) => round(opacity));
	if (new Set(opacities).size > 1)
		markup = group(
			`<animate attributeName="opacity" dur="${seconds}s" repeatCount="indefinite" values="${opacities.join(";")}"/>${markup}`,
		);
	return { markup, seconds };
}
