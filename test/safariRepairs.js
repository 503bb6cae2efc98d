// What only this build of Safari's engine can't do, each with a way round it.
(function repair() {
	// One thread may draw with WebGL: that is the one that draws for files. What is drawn in the
	// thread that draws for the screen, whose first canvas has the size of a new one, is black.
	const nothing = new Proxy(() => nothing, {
		get: (_, name) =>
			name === Symbol.toPrimitive
				? () => 4096
				: name === "isContextLost"
					? () => false
					: nothing,
		apply: () => nothing,
	});
	const { getContext } = OffscreenCanvas.prototype;
	let isForScreen = false;
	OffscreenCanvas.prototype.getContext = function (kind, options) {
		if (kind === "webgl2") {
			isForScreen ||= this.width === 300 && this.height === 150;
			if (isForScreen) {
				this.transferToImageBitmap = () => {
					const paper = new OffscreenCanvas(this.width, this.height);
					paper.getContext("2d").fillRect(0, 0, this.width, this.height);
					return paper.transferToImageBitmap();
				};
				return nothing;
			}
		}
		// Without smooth edges, each picture would be the one before.
		return getContext.call(this, kind, { ...options, antialias: true });
	};
	Object.defineProperty(navigator, "hardwareConcurrency", { value: 2 });

	// Sound that needn't be converted ends the page.
	const { copyTo } = AudioData.prototype;
	AudioData.prototype.copyTo = function (samples, options) {
		const numbers = new Int32Array(samples.length);
		copyTo.call(this, numbers, { ...options, format: "s32-planar" });
		samples.set(Float32Array.from(numbers, (number) => number / 2 ** 31));
	};

	const addressOf = (program) =>
		URL.createObjectURL(new Blob([program], { type: "text/javascript" }));
	self.Worker = class extends Worker {
		constructor(address, options) {
			const program = `import "${addressOf(`(${repair})()`)}"; import "${address}";`;
			super(addressOf(program), options);
		}
	};
})();
