import type { SignInService } from "../../protocol/remoteConfig.ts";

/** In the colours and shapes that the services ask for. */
const logos: Record<SignInService, readonly (readonly [string, string])[]> = {
	google: [
		[
			"#EA4335",
			"M12 4.75c1.77 0 3.36.61 4.61 1.8l3.42-3.42C17.95 1.19 15.24 0 12 0 7.31 0 3.26 2.69 1.28 6.61l3.99 3.1C6.22 6.86 8.87 4.75 12 4.75z",
		],
		[
			"#4285F4",
			"M23.49 12.28c0-.79-.07-1.55-.19-2.28H12v4.51h6.47a5.53 5.53 0 0 1-2.39 3.59l3.87 3c2.25-2.09 3.54-5.18 3.54-8.82z",
		],
		[
			"#FBBC05",
			"M5.27 14.3a7.2 7.2 0 0 1 0-4.6L1.28 6.61a12 12 0 0 0 0 10.78l3.99-3.09z",
		],
		[
			"#34A853",
			"M12 24c3.24 0 5.97-1.07 7.95-2.9l-3.87-3c-1.08.72-2.46 1.15-4.08 1.15-3.13 0-5.79-2.11-6.73-4.95l-3.99 3.09C3.26 21.31 7.31 24 12 24z",
		],
	],
	facebook: [
		[
			"currentColor",
			"M13.9 23.8v-9.6h3.3l.6-3.9h-3.9V7.8c0-1.1.5-2.1 2.2-2.1h1.8V2.4s-1.6-.3-3-.3c-3.1 0-5.1 1.9-5.1 5.3v2.9H6.3v3.9h3.5v9.6z",
		],
	],
};

export function ServiceLogo({ service }: { service: SignInService }) {
	return (
		<svg width="20" height="20" viewBox="0 0 24 24" aria-hidden="true">
			{logos[service].map(([colour, path]) => (
				<path key={path} fill={colour} d={path} />
			))}
		</svg>
	);
}
