import { InitGate } from "./initGate.ts";

/** The milestones of a start. Wait for one with `await startGates.engine.whenInitGateDone()`. */
export const startGates = {
	/** Files and settings can be read. */
	storage: new InitGate({
		name: "core_io_init_immediate",
		timeLimitSeconds: 5,
	}),
	/** Home stands and takes taps. */
	home: new InitGate({ name: "pageHome" }),
	/** The media engine is there, so that the editor opens without a wait. */
	engine: new InitGate({
		name: "core_cv_init_background",
		timeLimitSeconds: 20,
	}),
};
