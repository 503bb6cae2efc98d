/** What the thumbnails' thread asks of the page that started it. */
export interface ThumbnailHost {
	openFile(path: string): Promise<File>;
}
