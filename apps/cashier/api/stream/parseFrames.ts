export interface StreamFrame {
  /** Null when the frame has no name. */
  event: string | null;
  data: string;
}

/** Cuts what has been received into whole frames, and the beginning of the next one. */
export function parseFrames(received: string): { frames: StreamFrame[]; rest: string } {
  const text = received.replaceAll('\r\n', '\n');
  const end = text.lastIndexOf('\n\n');
  if (end < 0) return { frames: [], rest: text };
  const frames = text
    .slice(0, end)
    .split('\n\n')
    .flatMap((block) => readFrame(block.split('\n')) ?? []);
  return { frames, rest: text.slice(end + 2) };
}

function readFrame(lines: string[]): StreamFrame | null {
  const valuesOf = (name: string) =>
    lines.filter((line) => line.startsWith(`${name}:`)).map((line) => line.slice(name.length + 1));
  const data = valuesOf('data').map((value) => value.replace(/^ /, ''));
  if (data.length === 0) return null;
  return { event: valuesOf('event').at(-1)?.trim() ?? null, data: data.join('\n') };
}
