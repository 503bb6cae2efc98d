// The package has types only for its page builds.
declare module "lottie-web/build/player/esm/lottie_light_canvas.min.js" {
	const player: unknown;
	export default player;
}
