import { type Area, ModelEye, type Picture } from "../pictures/modelPicture.ts";

/** Shows a face detector parts of pictures, in sizes that such models can halve five times. */
export class PartEyes {
	readonly #eyes = new Map<string, ModelEye>();

	/** A part, `side` pixels long, with the area that is really seen and its scale. */
	async look(picture: Picture, part: Area, side: number) {
		const scale = side / Math.max(part.width, part.height);
		const whole = (length: number) =>
			Math.ceil((length * scale) / 32 - 0.01) * 32;
		const [width, height] = [whole(part.width), whole(part.height)];
		const area = { ...part, width: width / scale, height: height / scale };
		const key = `${width} ${height}`;
		const eye = this.#eyes.get(key) ?? new ModelEye(width, height, [-1, 1]);
		this.#eyes.set(key, eye);
		return { seen: await eye.look(picture, area), width, height, scale, area };
	}
}
