declare module "libheif-js/libheif-wasm/libheif-bundle.mjs" {
	interface HeifPhoto {
		is_primary(): boolean;
		get_width(): number;
		get_height(): number;
		/** Fills the pixels; hands over nothing when it fails. */
		display(pixels: ImageData, done: (shown: ImageData | null) => void): void;
		free(): void;
	}

	interface Libheif {
		HeifDecoder: new () => { decode(file: Uint8Array): HeifPhoto[] };
	}

	export default function start(): Libheif | Promise<Libheif>;
}
