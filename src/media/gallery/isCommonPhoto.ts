/** Whether it begins like a PNG or a JPEG: every browser reads those, unless they are damaged. */
export async function isCommonPhoto(photo: Blob): Promise<boolean> {
	const start = await photo.slice(0, 2).arrayBuffer();
	const [first, second] = new Uint8Array(start);
	return (
		(first === 0x89 && second === 0x50) || (first === 0xff && second === 0xd8)
	);
}
