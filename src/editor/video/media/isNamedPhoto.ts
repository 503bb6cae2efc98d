/**
 * Whether its name or its type says that something picked is a photo. GIFs mostly move, so only a
 * look into them tells.
 */
export function isNamedPhoto(picked: File | string): boolean {
	const name = typeof picked === "string" ? picked : picked.name;
	if (/\.(jpg|jpeg|png|heic|heif|webp|bmp|tiff?)$/i.test(name)) return true;
	if (typeof picked === "string") return false;
	return picked.type.startsWith("image/") && picked.type !== "image/gif";
}
