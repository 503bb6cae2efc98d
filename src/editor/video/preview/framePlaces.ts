import type { Size } from "../../../../engine/render/placement.ts";

/** A box on the canvas: its middle, size and turn, in pixels and radians. */
export interface Place {
	x: number;
	y: number;
	width: number;
	height: number;
	rotation: number;
}

/** Handles of a small overlay keep this far from its middle, so that it can be held. */
const handleReach = 36;
/** Handles stay in sight this far from the edges of the preview. */
const handleInset = 16;

const places = new WeakMap<HTMLElement, string>();

/** While the film plays, each of its pictures asks for a place, which is mostly the same. */
function isNew(element: HTMLElement, place: Place): boolean {
	const { x, y, width, height, rotation } = place;
	const now = `${x} ${y} ${width} ${height} ${rotation}`;
	if (places.get(element) === now) return false;
	places.set(element, now);
	return true;
}

export function putAt(element: HTMLElement, place: Place): void {
	if (!isNew(element, place)) return;
	const { x, y, width, height } = place;
	element.style.translate = `${x - width / 2}px ${y - height / 2}px`;
	shape(element.style, place);
}

function shape(
	style: CSSStyleDeclaration,
	{ width, height, rotation }: Place,
): void {
	style.width = `${width}px`;
	style.height = `${height}px`;
	style.rotate = `${rotation}rad`;
}

const movements = new WeakMap<
	HTMLElement,
	{ animation: Animation; translate: string }
>();

/**
 * Moves what goes along with fingers. By a still animation, browsers do it without
 * putting the page's layers together anew, unless they are told the same place again.
 */
function moveTo(element: HTMLElement, x: number, y: number): void {
	const translate = `${x}px ${y}px`;
	const movement = movements.get(element);
	if (movement?.translate === translate) return;
	const keyframes = { translate: [translate, translate] };
	if (movement) {
		movement.translate = translate;
		(movement.animation.effect as KeyframeEffect).setKeyframes(keyframes);
		return;
	}
	const animation = element.animate(keyframes, { duration: 1, fill: "both" });
	animation.pause();
	movements.set(element, { animation, translate });
}

export function placeOutline(outline: HTMLElement, place: Place): void {
	if (!isNew(outline, place)) return;
	shape(outline.style, place);
	moveTo(outline, place.x - place.width / 2, place.y - place.height / 2);
}

/**
 * Puts the handles of what is selected at its corners, where they stay in sight. `surface`
 * is the area that the canvas stands in the middle of.
 */
export function placeHandles(
	handles: readonly HTMLElement[],
	place: Place,
	canvas: Size,
	surface: Size,
): void {
	const reachX = Math.max(handleReach, place.width / 2);
	const reachY = Math.max(handleReach, place.height / 2);
	const [sin, cos] = [Math.sin(place.rotation), Math.cos(place.rotation)];
	const farX = surface.width / 2 - handleInset;
	const farY = surface.height / 2 - handleInset;
	// The first handle stands at the top left corner, the second one opposite.
	for (const [index, handle] of handles.entries()) {
		const side = index === 0 ? -1 : 1;
		const x = place.x + side * (reachX * cos - reachY * sin);
		const y = place.y + side * (reachX * sin + reachY * cos);
		const inSight = (value: number, middle: number, far: number) =>
			Math.min(middle + far, Math.max(middle - far, value));
		moveTo(
			handle,
			inSight(x, canvas.width / 2, farX),
			inSight(y, canvas.height / 2, farY),
		);
	}
}
