import { writeFile } from "node:fs/promises";
import { join } from "node:path";
import { ffmpeg } from "../ffmpeg.ts";
import { openPhoto, type Photo } from "../openPhoto.ts";
import type { Surroundings } from "../runProgram.ts";
import type { OpenJob } from "../work.ts";
import { askForPictures, noPicture } from "./askForPictures.ts";
import { toneBeside } from "./toneBeside.ts";

/** What all such models make. */
const frames = [
	{ width: 1024, height: 1024 },
	{ width: 1536, height: 1024 },
	{ width: 1024, height: 1536 },
];

interface Editing
	extends Pick<
		OpenJob,
		| "id"
		| "folder"
		| "signal"
		| "niceness"
		| "service"
		| "noteAtService"
		| "onProgress"
		| "output"
	> {
	image: Photo;
	/** Opaque where the model may paint; without it, everywhere. */
	mask?: Photo;
	/** Another picture that the prompt speaks of. */
	other?: Photo;
	prompt: string;
}

/** What is painted fades out at its edge. Anywhere else nothing may shine through, however little. */
const steep = 2.2;

/** Models see no more of it. */
const mostOfOther = 1024;

/**
 * Has the service paint a picture anew, and makes what it gives the job's output: as large as
 * the picture, and see-through wherever the mask is.
 */
export async function editPicture({
	image,
	mask,
	other,
	prompt,
	output,
	...job
}: Editing): Promise<void> {
	const place = placeFor(image);
	const { frame, width, height, left, top } = place;
	const right = frame.width - width - left;
	const bottom = frame.height - height - top;
	const inFrame = `scale=${width}:${height}:flags=lanczos,pad=${frame.width}:${frame.height}:${left}:${top}`;
	// What lies around it is drawn on: a plain border would be painted into the picture.
	const drawnOn = `fillborders=${left}:${right}:${top}:${bottom}:smear`;
	const sources = [image];
	const sent = `[0]${inFrame},${drawnOn},format=rgb24`;
	const pictures = { "sent.png": sent };
	if (mask) {
		// There, see-through places are those to be painted.
		const kept = `format=rgba,alphaextract,lut=if(gt(val\\,8)\\,0\\,255),${inFrame}:white`;
		const filter = `${sent}[whole];[${sources.length}]${kept},format=gray[kept];[whole][kept]alphamerge`;
		Object.assign(pictures, { "kept.png": filter });
		sources.push(mask);
	}
	if (other) {
		const size = `scale=${mostOfOther}:${mostOfOther}:force_original_aspect_ratio=decrease:flags=lanczos`;
		const filter = `[${sources.length}]${size},format=rgb24`;
		Object.assign(pictures, { "other.png": filter });
		sources.push(other);
	}
	await draw(job, sources, pictures);
	const [picture] = await askForPictures(job, {
		prompt,
		...frame,
		images: other ? ["sent.png", "other.png"] : ["sent.png"],
		...(mask && { mask: "kept.png" }),
	});
	try {
		const answer = join(job.folder, "answer");
		await writeFile(answer, picture as Uint8Array);
		await openPhoto(answer, job);
		const whole = `scale=${frame.width}:${frame.height}:flags=lanczos,format=rgb24`;
		const one = ["-frames:v", "1"];
		const painted = ["-i", answer];
		const back = `crop=${width}:${height}:${left}:${top},scale=${image.width}:${image.height}:flags=lanczos,format=rgba`;
		if (!mask)
			return await ffmpeg(job, [
				...painted,
				"-vf",
				`${whole},${back}`,
				...one,
				output,
			]);
		const tone = await toneBeside(job, answer, whole);
		const soft = Math.max(1, Math.min(image.width, image.height) / 200);
		const filter = `[2]scale=${frame.width}:${frame.height}:flags=bicubic,format=gbrp[tone];
			[0]${whole},format=gbrp[new];[new][tone]blend=all_mode=grainmerge,${back}[toned];
			[1]format=rgba,alphaextract,scale=${image.width}:${image.height},split[mask][edge];
			[edge]gblur=${soft},lut=clip((val-128)*${steep}\\,0\\,255)[soft];
			[soft][mask]blend=all_mode=darken[alpha];[toned][alpha]alphamerge`;
		const layers = [...painted, "-i", mask.path, ...tone];
		await ffmpeg(job, [...layers, "-filter_complex", filter, ...one, output]);
	} catch (error) {
		noPicture(error);
	}
}

/** Has FFmpeg make several pictures at once, by their names: its start takes longer than one of them. */
function draw(
	job: Surroundings,
	sources: readonly Photo[],
	pictures: Readonly<Record<string, string>>,
): Promise<void> {
	const filters = Object.values(pictures).map(
		(filter, at) => `${filter}[made${at}]`,
	);
	return ffmpeg(job, [
		...sources.flatMap(({ path }) => ["-i", path]),
		...["-filter_complex", filters.join(";")],
		...Object.keys(pictures).flatMap((name, at) => [
			...["-map", `[made${at}]`, "-frames:v", "1", name],
		]),
	]);
}

/** Where a picture lies in the frame whose shape is most like its own. */
function placeFor({ width, height }: Photo) {
	const shapeOf = (size: { width: number; height: number }) =>
		Math.log(size.width / size.height);
	const [frame = { width: 1024, height: 1024 }] = frames.toSorted(
		(a, b) =>
			Math.abs(shapeOf(a) - shapeOf({ width, height })) -
			Math.abs(shapeOf(b) - shapeOf({ width, height })),
	);
	const scale = Math.min(frame.width / width, frame.height / height);
	const across = Math.max(1, Math.round(width * scale));
	const down = Math.max(1, Math.round(height * scale));
	return {
		frame,
		width: across,
		height: down,
		left: Math.floor((frame.width - across) / 2),
		top: Math.floor((frame.height - down) / 2),
	};
}
