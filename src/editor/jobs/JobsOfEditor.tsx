import { AskToSignIn } from "../../jobs/AskToSignIn.tsx";
import { awaitedJobs } from "../../jobs/awaitedJobs.ts";
import { jobWorks } from "../../jobs/followJobs.ts";
import { RunningJobs } from "../../jobs/RunningJobs.tsx";
import { useValue } from "../../ui/useNotifier.ts";
import type { Toolbox } from "../tools/toolbox.ts";
import type { EditorJobs } from "./editorJobs.ts";

interface JobsOfEditorProps<E> {
	session: {
		projectFolder: string;
		jobs: EditorJobs;
		toolbox: Pick<Toolbox<E>, "open">;
	};
}

/**
 * What this device and the server work out for the open project, over the picture's edge.
 * Whoever has a tool open wants to see the picture.
 */
export function JobsOfEditor<E>({
	session: { projectFolder, jobs, toolbox },
}: JobsOfEditorProps<E>) {
	const isToolOpen = useValue(toolbox.open) !== undefined;
	const here = useValue(jobs.running);
	const elsewhere = useValue(jobWorks).filter(
		({ job }) => job?.owner?.projectFolder === projectFolder,
	);
	// The tool that waits for one shows that by itself.
	const beside = elsewhere.filter(({ purpose }) => !awaitedJobs.has(purpose));
	return (
		<>
			<RunningJobs jobs={[...here, ...beside]} areAside={isToolOpen} />
			{elsewhere.map((job) => (
				<AskToSignIn key={job.purpose} job={job} />
			))}
		</>
	);
}
