/** A step of FFmpeg that failed, with the name of the operation it belongs to. */
export class FFmpegException extends Error {
	override name = "FFmpegException";

	constructor(
		message: string,
		readonly command: string,
		options?: ErrorOptions,
	) {
		super(message, options);
	}

	override toString(): string {
		return `FFmpegException: ${this.message} (command: ${this.command})`;
	}
}
