import { viewAt } from "../steady/steadyViews.ts";
import { blurFaces } from "./faces/blurFaces.ts";
import type { LayerContent, OverlayLayer } from "./framePlan.ts";
import { type Brush, drawableOf } from "./graphics/brush.ts";
import { greenWall } from "./graphics/greenWall.ts";
import type { ColorStep } from "./graphics/pictureShader.ts";
import type { Drawable } from "./graphics/pictureTexture.ts";
import type { Surface } from "./graphics/target.ts";
import type { TextTextures } from "./graphics/textTextures.ts";
import { type Matrix, move, steps, stretch } from "./matrix.ts";
import type { Passes } from "./passes.ts";
import {
	pixelsAcross,
	placeOverlay,
	type Size,
	wholePicture,
} from "./placement.ts";

/** An overlay whose picture is ready, at its place on the canvas. */
interface PlacedOverlay {
	overlay: OverlayLayer;
	picture: Drawable;
	place: Matrix;
}

/** Draws texts, stickers, pictures and videos over the main track. */
export class Overlays {
	constructor(
		private readonly brush: Brush,
		private readonly passes: Passes,
		private readonly texts: TextTextures,
		private readonly pictures: ReadonlyMap<string, Drawable>,
	) {}

	/** Those that can be seen, from back to front. */
	place(overlays: readonly OverlayLayer[], surface: Size): PlacedOverlay[] {
		return overlays.flatMap((overlay) => {
			const { content, crop, box, look } = overlay;
			const size =
				content.kind === "text"
					? this.texts.sizeOf(content.key)
					: this.pictures.get(content.key);
			if (!size?.width || look.opacity === 0) return [];
			const place = placeOverlay(size, crop, box, surface);
			const picture =
				content.kind === "text"
					? this.texts.draw(
							content.key,
							content.timeSec,
							pixelsAcross(place, surface).width,
						)
					: this.pictures.get(content.key);
			return picture ? [{ overlay, picture, place }] : [];
		});
	}

	draw(placed: PlacedOverlay, surface: Surface): void {
		const { brush } = this;
		const { overlay, picture } = placed;
		const { faceBlur } = overlay.look;
		if (!faceBlur) {
			this.drawSeen(placed, surface);
			return;
		}
		const blurred = blurFaces(picture, faceBlur, surface, brush);
		const { timeSec } = picture;
		const hidden = { ...drawableOf(blurred, picture), timeSec };
		this.drawSeen({ ...placed, picture: hidden }, surface);
		brush.targets.give(blurred);
	}

	private drawSeen(placed: PlacedOverlay, surface: Surface): void {
		const wall = placed.overlay.look.chromaKey
			? greenWall(placed.picture, this.brush)
			: undefined;
		this.drawIn(
			wall ? [{ kind: "chromaKey", wall: wall.texture }] : [],
			placed,
			surface,
		);
		if (wall) this.brush.targets.give(wall);
	}

	private drawIn(
		colors: readonly ColorStep[],
		{ overlay, picture, place }: PlacedOverlay,
		surface: Surface,
	): void {
		const { crop, look } = overlay;
		const { opacity } = look;
		const view = viewOf(overlay.content, picture);
		const { brush, passes } = this;
		const animations = passes.stepsOf(look.animations, 0.5);
		if (!animations.length) {
			brush.drawPicture(picture, crop, place, surface, {
				colors,
				opacity,
				view,
			});
			return;
		}
		// Animations get the overlay with room around it, to move and grow into.
		const across = pixelsAcross(place, surface);
		const room = {
			width: Math.min(Math.ceil(across.width * 2), surface.width * 2),
			height: Math.min(Math.ceil(across.height * 2), surface.height * 2),
		};
		const still = brush.emptyTarget(room);
		brush.drawPicture(picture, crop, middleHalf, still, { colors, view });
		const moving = brush.emptyTarget(room);
		passes.run(still, animations, moving);
		brush.drawPicture(
			drawableOf(moving),
			wholePicture,
			steps(twiceAsLarge, place),
			surface,
			{ opacity },
		);
		brush.targets.give(moving);
	}
}

/** What a steady film shows of its picture. */
export const viewOf = (
	content: LayerContent,
	{ timeSec = 0 }: { timeSec?: number },
): Matrix | undefined =>
	content.kind === "picture" && content.steady
		? viewAt(content.steady, timeSec)
		: undefined;

/** Equal for overlays that look the same. */
export const lookOf = (overlays: readonly PlacedOverlay[]): string =>
	JSON.stringify(
		overlays.map(({ overlay, picture, place }) => [
			overlay.id,
			picture.version,
			place,
			overlay.crop,
			overlay.look,
		]),
	);

/** From the unit square to the middle half of a surface. */
const middleHalf: Matrix = move(-0.5, -0.5);

/** The unit square with half its size of room on each side. */
const twiceAsLarge: Matrix = steps(
	move(-0.5, -0.5),
	stretch(2, 2),
	move(0.5, 0.5),
);
