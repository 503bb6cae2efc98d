import { useEffect, useState } from "react";

/** An address under which the browser shows a file, for as long as it is shown. */
export function useObjectUrl(file: Blob | undefined): string | undefined {
	const [url, setUrl] = useState<string>();
	useEffect(() => {
		if (!file) return;
		const address = URL.createObjectURL(file);
		setUrl(address);
		return () => {
			URL.revokeObjectURL(address);
			setUrl(undefined);
		};
	}, [file]);
	return url;
}
