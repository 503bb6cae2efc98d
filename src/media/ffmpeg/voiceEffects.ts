/** What FFmpeg does to a sound for each voice effect. The names are stored in projects. */
export const voiceEffectFilters = {
	chipmunk: "asetrate=44100*1.5,aresample=44100",
	deep: "asetrate=44100*0.65,aresample=44100",
	robot: "asetrate=44100*0.85,aresample=44100,aecho=0.8:0.88:6:0.4",
	telephone: "highpass=f=300,lowpass=f=3400",
	megaphone: "equalizer=f=2000:t=h:w=500:g=10,alimiter=limit=0.8",
	whisper: "volume=0.4,aecho=0.8:0.88:20:0.6",
	walkieTalkie:
		"highpass=f=800,lowpass=f=2500,acompressor=threshold=-15dB:ratio=6:attack=2:release=30,acrusher=bits=12:mode=log:aa=0.5,volume=1.5",
	muffled: "lowpass=f=600,volume=0.7,aecho=0.8:0.5:100:0.3",
	cave: "aecho=0.8:0.9:1000|1800:0.3|0.25",
	chorus: "chorus=0.5:0.9:50|60|70:0.4|0.3|0.2:0.25|0.4|0.3:2|2.3|1.3",
	flanger:
		"flanger=delay=0:depth=2:regen=0:width=71:speed=0.5:shape=triangular:phase=25",
	phaser: "aphaser=type=t:speed=2:decay=0.6",
	tremolo: "tremolo=f=4:d=0.7",
	loFi: "acrusher=bits=8:mode=log:aa=1:samples=4",
	dreamy:
		"chorus=0.6:0.9:50|60:0.4|0.3:0.25|0.3:2|1.3,aecho=0.8:0.7:100:0.3,treble=g=-4:f=6000",
	amRadio:
		"bandpass=f=1500:width_type=h:w=1200,acrusher=bits=10:mode=log:aa=0.5:samples=2,tremolo=f=0.1:d=0.2",
	deesser: "deesser=i=1:m=0.5:f=0.5:s=o",
	crystalizer: "crystalizer=i=4",
	limiter: "alimiter=level_in=1:level_out=1:limit=0.9:attack=5:release=50",
	bassBoost: "bass=g=10:f=110:w=0.6",
	trebleBoost: "treble=g=8:f=4000:w=0.6",
	normalize: "loudnorm",
	compressor: "acompressor",
	noiseGate: "agate=threshold=0.01:attack=5:release=50",
} as const;

export type AudioFilter = keyof typeof voiceEffectFilters;

/** Some names in older projects may mean nothing any more. */
export function voiceEffectByName(name: string): AudioFilter | undefined {
	return Object.hasOwn(voiceEffectFilters, name)
		? (name as AudioFilter)
		: undefined;
}

/** How much faster these play a sound while they change its pitch. */
const speeds: Partial<Record<AudioFilter, number>> = {
	chipmunk: 1.5,
	deep: 0.65,
	robot: 0.85,
};

/**
 * The whole chain for an effect: it expects 44.1 kHz, and the voice stays in time with
 * the picture.
 */
export function voiceEffectChain(effect: AudioFilter): string {
	const speed = speeds[effect];
	return [
		"aresample=44100",
		voiceEffectFilters[effect],
		...(speed ? [`atempo=${1 / speed}`] : []),
		"aresample=44100",
	].join(",");
}
