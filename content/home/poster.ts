/** The first picture of a film, as JPEG: it stands there until the film plays, and passes into it unseen. */
export async function posterOf(
	film: Uint8Array<ArrayBuffer>,
): Promise<Uint8Array> {
	const video = document.createElement("video");
	video.muted = true;
	video.src = URL.createObjectURL(new Blob([film], { type: "video/mp4" }));
	await new Promise((ready, failed) => {
		video.onseeked = ready;
		video.onerror = failed;
		video.onloadeddata = () => {
			video.currentTime = 0;
		};
	});
	const { videoWidth: width, videoHeight: height } = video;
	const canvas = new OffscreenCanvas(width, height);
	canvas.getContext("2d")?.drawImage(video, 0, 0);
	const { src } = video;
	video.removeAttribute("src");
	URL.revokeObjectURL(src);
	const jpeg = await canvas.convertToBlob({ type: "image/jpeg", quality: 0.8 });
	return new Uint8Array(await jpeg.arrayBuffer());
}
