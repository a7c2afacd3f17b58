/** Short enough that nobody notices, also where a finger lands in the middle of it. */
const STEP_MS = 8;

/** Long work that can be left at each `yield`, and gives its result in the end. */
export type Steps<T> = Generator<void, T>;

export const letOthersWork = () => new Promise<void>((go) => setTimeout(go));

export function atOnce<T>(work: Steps<T>): T {
  let step = work.next();
  while (!step.done) step = work.next();
  return step.value;
}

/** Taps and drawing come in between. Once it `isVoid`, it is given up. */
export async function inSteps<T>(work: Steps<T>, isVoid: () => boolean): Promise<T | undefined> {
  await letOthersWork();
  let begun = performance.now();
  while (!isVoid()) {
    const step = work.next();
    if (step.done) return step.value;
    if (performance.now() - begun < STEP_MS) continue;
    await letOthersWork();
    begun = performance.now();
  }
  return undefined;
}
