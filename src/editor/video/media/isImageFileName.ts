/** Whether a picked or stored file is a still image, by its name alone. */
export function isImageFileName(path: string): boolean {
	return /\.(jpg|jpeg|png|heic|heif|webp|bmp|tiff?)$/i.test(path);
}
