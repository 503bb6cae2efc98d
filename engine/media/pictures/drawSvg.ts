/**
 * Draws the drawings that our stickers are made of. Workers can't show SVG files, so what
 * these need is drawn here: groups and paths with colours, gradients and clips, and
 * transforms and opacities that change at an even pace.
 */
export interface SvgElement {
	tag: string;
	attributes: Readonly<Record<string, string>>;
	children: SvgElement[];
}

type Context = OffscreenCanvasRenderingContext2D;

/** The outermost element; undefined when the text holds none. */
export function parseSvg(text: string): SvgElement | undefined {
	// A nameless parent for the outermost element, so that it is added like any other.
	const root: SvgElement = { tag: "", attributes: {}, children: [] };
	const open = [root];
	// A name must follow the bracket directly, which passes over comments and the XML declaration.
	// Text between tags is dropped, and attribute values can't contain ">".
	for (const [, end, tag = "", rest = "", alone] of text.matchAll(
		/<(\/?)([a-zA-Z]+)([^>]*?)(\/?)>/g,
	)) {
		// The name isn't compared, so elements must be properly nested.
		if (end) {
			open.pop();
			continue;
		}
		const attributes = Object.fromEntries(
			Array.from(rest.matchAll(/([\w:-]+)="([^"]*)"/g), ([, name, value]) => [
				name,
				value,
			]),
		);
		const element: SvgElement = { tag, attributes, children: [] };
		open.at(-1)?.children.push(element);
		// One that closes itself has no end tag that would take it off again.
		if (!alone) open.push(element);
	}
	return root.children[0];
}

/** Fills the canvas with a moment of the drawing. */
export function drawSvg(
	context: Context,
	drawing: SvgElement,
	timeSec: number,
): void {
	const [x = 0, y = 0, width = 1, height = 1] = numbers(
		drawing.attributes.viewBox,
	);
	// Keyed the way attributes refer to them, as in "url(#a)", so a value can be looked up as it
	// stands. Only direct children of the drawing are found.
	const definitions = new Map(
		drawing.children.flatMap((element) =>
			element.attributes.id
				? [[`url(#${element.attributes.id})`, element]]
				: [],
		),
	);
	context.save();
	// Brings the corner of the view box to that of the canvas and stretches it to fill: a box 512
	// wide on a canvas of 256 is drawn at half size.
	context.scale(context.canvas.width / width, context.canvas.height / height);
	context.translate(-x, -y);
	for (const child of drawing.children)
		drawElement(context, child, definitions, timeSec);
	context.restore();
}

type Definitions = ReadonlyMap<string, SvgElement>;

function drawElement(
	context: Context,
	element: SvgElement,
	definitions: Definitions,
	timeSec: number,
): void {
	const { tag, attributes, children } = element;
	// Gradients and clips are skipped here and drawn only through what refers to them.
	if (tag !== "g" && tag !== "path") return;
	context.save();
	// Multiplied, not set, so that a group's opacity carries on to what it holds.
	context.globalAlpha *= Number(attributes.opacity ?? 1);
	if (attributes.transform) transform(context, attributes.transform);
	// Comes after the element's own transform and before its clip, so the clip moves along.
	// Several animations add to one another in their order.
	for (const child of children) animate(context, child, timeSec);
	const clip = definitions.get(attributes["clip-path"] ?? "");
	if (clip) context.clip(new Path2D(clip.children[0]?.attributes.d));
	if (tag === "path") drawPath(context, attributes, definitions);
	else
		for (const child of children)
			drawElement(context, child, definitions, timeSec);
	context.restore();
}

function transform(context: Context, text: string): void {
	// Whatever doesn't start with "matrix" is taken as a shift; a missing second number means none
	// downwards.
	const values = numbers(text);
	if (text.startsWith("matrix")) {
		const [a = 1, b = 0, c = 0, d = 1, e = 0, f = 0] = values;
		context.transform(a, b, c, d, e, f);
	} else context.translate(values[0] ?? 0, values[1] ?? 0);
}

function animate(
	context: Context,
	{ tag, attributes }: SvgElement,
	timeSec: number,
): void {
	if (!tag.startsWith("animate")) return;
	const steps = (attributes.values ?? "").split(";").map(numbers);
	const length = Number.parseFloat(attributes.dur ?? "1");
	// Repeats without end. With values "0;10;0" over 2 s, 0.5 s is a quarter of the way, so `at`
	// is 0.5: halfway from the first step to the second, which gives 5.
	const at = ((timeSec / length) % 1) * (steps.length - 1);
	const before = steps[Math.floor(at)] ?? [];
	const after = steps[Math.ceil(at)] ?? before;
	// `y` falls back to `x`, as a scale with one number counts for both directions.
	const [x = 0, y = x] = before.map(
		(value, i) => value + ((after[i] ?? value) - value) * (at % 1),
	);
	const { type, attributeName } = attributes;
	if (attributeName === "opacity") context.globalAlpha *= x;
	else if (type === "translate") context.translate(x, y);
	else if (type === "scale") context.scale(x, y);
	else if (type === "rotate") context.rotate((x * Math.PI) / 180);
	else if (type === "skewX")
		context.transform(1, 0, Math.tan((x * Math.PI) / 180), 1, 0, 0);
}

function drawPath(
	context: Context,
	attributes: SvgElement["attributes"],
	definitions: Definitions,
): void {
	const path = new Path2D(attributes.d);
	const { fill = "#000", stroke = "none" } = attributes;
	if (fill !== "none") {
		// Kept so that the stroke below isn't faded by the opacity of the fill.
		const opacity = context.globalAlpha;
		context.globalAlpha *= Number(attributes["fill-opacity"] ?? 1);
		const gradient = definitions.get(fill);
		if (gradient) fillWithGradient(context, path, gradient);
		else {
			context.fillStyle = fill;
			context.fill(path);
		}
		context.globalAlpha = opacity;
	}
	if (stroke === "none") return;
	const gradient = definitions.get(stroke);
	context.strokeStyle = gradient ? gradientOf(context, gradient) : stroke;
	context.lineWidth = Number(attributes["stroke-width"] ?? 1);
	context.lineCap = (attributes["stroke-linecap"] ?? "butt") as CanvasLineCap;
	context.lineJoin = (attributes["stroke-linejoin"] ??
		"miter") as CanvasLineJoin;
	context.stroke(path);
}

function fillWithGradient(
	context: Context,
	path: Path2D,
	element: SvgElement,
): void {
	context.fillStyle = gradientOf(context, element);
	const { gradientTransform } = element.attributes;
	if (!gradientTransform) {
		context.fill(path);
		return;
	}
	// The gradient is turned, not the path: that becomes a hole to look through.
	context.save();
	context.clip(path);
	transform(context, gradientTransform);
	// Has to cover the path even after the gradient's transform, hence 10,000 units to each side.
	// What lies outside the path is cut off by the clip.
	context.fillRect(-1e4, -1e4, 2e4, 2e4);
	context.restore();
}

function gradientOf(
	context: Context,
	{ tag, attributes, children }: SvgElement,
): CanvasGradient {
	// A radial gradient without a focus of its own takes its centre for it.
	const at = (name: string, or = 0) => Number(attributes[name] ?? or);
	const gradient =
		tag === "linearGradient"
			? context.createLinearGradient(at("x1"), at("y1"), at("x2"), at("y2"))
			: context.createRadialGradient(
					at("fx", at("cx")),
					at("fy", at("cy")),
					0,
					at("cx"),
					at("cy"),
					at("r"),
				);
	// Offsets above 1 are held at 1, as addColorStop throws on them.
	for (const { attributes: stop } of children)
		gradient.addColorStop(
			Math.min(Number(stop.offset ?? 0), 1),
			fade(stop["stop-color"] ?? "#000", Number(stop["stop-opacity"] ?? 1)),
		);
	return gradient;
}

/** "#rgb" or "#rrggbb", less opaque. */
function fade(color: string, opacity: number): string {
	// Named colours are returned unchanged, whatever the opacity.
	if (opacity >= 1 || !color.startsWith("#")) return color;
	// Only the long form can take two more digits for opacity: "#f80" becomes "#ff8800".
	const long =
		color.length === 4
			? color.replace(/[^#]/g, (digit) => digit + digit)
			: color;
	// Half opaque is 127.5, rounded to 128, which is "80". Small values need the leading zero: 8
	// becomes "08".
	const alpha = Math.round(Math.max(opacity, 0) * 255);
	return `${long}${alpha.toString(16).padStart(2, "0")}`;
}

/**
 * Picks the numbers out of any text, whatever stands between them: "translate(3,-4)" gives 3 and
 * -4. Without text the list is empty, and callers fall back on their defaults.
 */
const numbers = (text = "") =>
	(text.match(/-?[\d.]+(?:e-?\d+)?/g) ?? []).map(Number);
