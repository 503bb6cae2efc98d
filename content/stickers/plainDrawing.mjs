/**
 * Rewrites a drawing with nothing but groups, paths, gradients and clips, which is all that
 * the engine draws. Runs in a page.
 */
export function plainDrawing({ body, tears }) {
	const space = "http://www.w3.org/2000/svg";
	const svg = document.createElementNS(space, "svg");
	svg.innerHTML = body;
	document.body.append(svg);
	const round = (text) =>
		text.replace(/-?\d*\.\d+/g, (number, at) => {
			const short = `${Math.round(number * 100) / 100}`;
			// Numbers may follow each other without a space between them.
			const follows = /[\d.]/.test(text[at - 1] ?? "");
			return follows && !short.startsWith("-") ? ` ${short}` : short;
		});
	const ids = new Map();
	const definitions = [];

	const attribute = (name, value) => (value ? ` ${name}="${value}"` : "");
	const matrixOf = (element, name = "transform") => {
		const list = element[name]?.baseVal;
		const matrix = list?.length && list.consolidate().matrix;
		if (!matrix) return "";
		const { a, b, c, d, e, f } = matrix;
		if (a === 1 && !b && !c && d === 1 && !e && !f) return "";
		const parts = [a, b, c, d, e, f].map((n) => Math.round(n * 1e4) / 1e4);
		return `matrix(${parts.join(" ")})`;
	};
	const target = (reference) =>
		svg.querySelector(`[id="${/#([^")]+)/.exec(reference)?.[1]}"]`);

	/** Gives a gradient or clip a short name and writes it down once. */
	const define = (reference, write) => {
		const element = target(reference);
		if (!element) return undefined;
		if (!ids.has(element)) {
			ids.set(
				element,
				`${"abcdefghijklmnopqrstuvwxyz"[ids.size % 26]}${ids.size}`,
			);
			definitions.push(write(element, ids.get(element)));
		}
		return `url(#${ids.get(element)})`;
	};
	const gradient = (element, id) => {
		const names =
			element.tagName === "linearGradient"
				? ["x1", "y1", "x2", "y2"]
				: ["cx", "cy", "r", "fx", "fy"];
		const place = names
			.map((name) => attribute(name, round(element.getAttribute(name) ?? "")))
			.join("");
		const stops = [...element.querySelectorAll("stop")]
			.map((stop) => {
				const offset = Number.parseFloat(stop.getAttribute("offset") ?? 0);
				const color = stop.getAttribute("stop-color") ?? "#000";
				// Some tell twice how clear they are.
				const [, ...parts] =
					/^rgba\((.*), (.*), (.*), (.*)\)$/.exec(color) ?? [];
				const plain = parts.length
					? `#${parts
							.slice(0, 3)
							.map((part) => Number(part).toString(16).padStart(2, "0"))
							.join("")}`
					: color;
				const opacity = parts[3] ?? stop.getAttribute("stop-opacity");
				return `<stop offset="${offset}" stop-color="${plain}"${attribute("stop-opacity", opacity)}/>`;
			})
			.join("");
		return `<${element.tagName} id="${id}" gradientUnits="userSpaceOnUse"${place}${attribute("gradientTransform", matrixOf(element, "gradientTransform"))}>${stops}</${element.tagName}>`;
	};

	const outlineOf = (element) => {
		const number = (name) => Number(element.getAttribute(name) ?? 0);
		if (element.tagName === "path") return element.getAttribute("d");
		if (element.tagName === "rect")
			return `M${number("x")} ${number("y")}h${number("width")}v${number("height")}h${-number("width")}z`;
		const rx = number("r") || number("rx");
		const ry = number("r") || number("ry");
		return `M${number("cx") - rx} ${number("cy")}a${rx} ${ry} 0 1 0 ${2 * rx} 0a${rx} ${ry} 0 1 0 ${-2 * rx} 0z`;
	};
	const clip = (element, id) => {
		const shapes = [...element.children].map((shape) =>
			shape.tagName === "use" ? target(shape.getAttribute("href")) : shape,
		);
		return `<clipPath id="${id}"><path d="${round(shapes.map(outlineOf).join(""))}"/></clipPath>`;
	};
	const styled = [
		...["fill", "stroke", "stroke-width", "stroke-linecap"],
		...["stroke-linejoin", "opacity", "fill-opacity"],
	];

	const draw = (element, inherited = {}) => {
		const { tagName } = element;
		if (/^(defs|clipPath|linearGradient|radialGradient|symbol)$/.test(tagName))
			return "";
		const style = { ...inherited };
		for (const name of styled) {
			const value = element.getAttribute(name);
			if (value !== null) style[name] = value;
		}
		const clipping = element.getAttribute("clip-path");
		const wraps = (content) => {
			const inner = clipping
				? `<g clip-path="${define(clipping, clip)}">${content}</g>`
				: content;
			const matrix = matrixOf(element);
			return matrix ? `<g transform="${matrix}">${inner}</g>` : inner;
		};
		if (tagName === "use") {
			const used = target(element.getAttribute("href"));
			return used ? wraps(draw(used, style)) : "";
		}
		if (tagName === "g" || tagName === "svg") {
			const { opacity, ...rest } = style;
			const content = [...element.children]
				.map((child) => draw(child, rest))
				.join("");
			return wraps(
				opacity ? `<g opacity="${opacity}">${content}</g>` : content,
			);
		}
		const paint = (value) =>
			value?.startsWith("url") ? define(value, gradient) : value;
		const { fill, stroke, ...others } = style;
		const attributes = [
			attribute("fill", paint(fill)),
			attribute("stroke", paint(stroke)),
			...Object.entries(others).map(([name, value]) => attribute(name, value)),
		].join("");
		const path = `<path d="${round(outlineOf(element))}"${attributes}/>`;
		return wraps(
			tears && /^#(29b6f6|81d4fa|4fc3f7|b3e5fc|4fc3f7)$/i.test(fill ?? "")
				? `<g><animateTransform attributeName="transform" type="translate" dur="${tears}s" repeatCount="indefinite" values="0 0;0 3;0 7;0 3;0 0"/>${path}</g>`
				: path,
		);
	};
	const drawing = draw(svg);
	svg.remove();
	return { definitions: definitions.join(""), drawing };
}
