import { setTickSource } from './tickSource';

/** What the worker does: it says when a timer is due. As text, since a bundler rewrites functions. */
const CLOCK = `
  const timers = new Map();
  onmessage = ({ data: { id, ms, repeats } }) => {
    clearInterval(timers.get(id));
    timers.delete(id);
    if (ms !== undefined) timers.set(id, (repeats ? setInterval : setTimeout)(() => postMessage(id), ms));
  };
`;

/** Browsers let the timers of a hidden page run once a minute, those of a worker on time. */
export function keepTimersSteady() {
  let worker: Worker;
  try {
    worker = new Worker(URL.createObjectURL(new Blob([CLOCK], { type: 'text/javascript' })));
  } catch {
    // The page's own timers do, only more slowly while nobody looks.
    return;
  }
  const waiting = new Map<number, { callback: () => void; repeats: boolean }>();
  let last = 0;

  worker.onmessage = ({ data: id }: MessageEvent<number>) => {
    const timer = waiting.get(id);
    if (!timer?.repeats) waiting.delete(id);
    timer?.callback();
  };
  const start = (repeats: boolean) => (callback: () => void, ms: number) => {
    const id = ++last;
    waiting.set(id, { callback, repeats });
    worker.postMessage({ id, ms, repeats });
    return id;
  };
  const end = (id: unknown) => {
    if (waiting.delete(id as number)) worker.postMessage({ id });
  };
  setTickSource({
    setInterval: start(true),
    setTimeout: start(false),
    clearInterval: end,
    clearTimeout: end,
  });
}
