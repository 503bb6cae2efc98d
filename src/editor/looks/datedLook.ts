/*
 * Some looks print the day into the picture, as old cameras do. A project keeps it in the
 * name of the look's file, so that the film stays as it is tomorrow.
 */

const needsDay = (shader: string) => shader.includes("takenOn");

/** "digicam.glsl" put on today becomes "digicam.25-12-31.glsl"; most names stay. */
export function datedName(
	name: string,
	shader: string,
	today = new Date(),
): string {
	if (!needsDay(shader)) return name;
	const day = [
		today.getFullYear() % 100,
		today.getMonth() + 1,
		today.getDate(),
	];
	return name.replace(/(\.\w+)?$/, (ending) => `.${day.join("-")}${ending}`);
}

/** The shader with the day that the file's name tells. */
export function datedShader(shader: string, name: string): string {
	const [, ...day] = /\.(\d+)-(\d+)-(\d+)(?:\.|$)/.exec(name) ?? [];
	return day.length && needsDay(shader)
		? `#define takenOn ivec3(${day.join(", ")})\n${shader}`
		: shader;
}
