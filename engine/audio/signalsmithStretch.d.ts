/**
 * Types the package's default export as `unknown`, so users must cast it.
 */
declare module "signalsmith-stretch" {
	const createNode: unknown;
	export default createNode;
}
