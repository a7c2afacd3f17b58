/**
 * Tells that a long step is under way and, in a terminal, for how long already.
 * @template T
 * @param {string} title
 * @param {() => Promise<T>} work
 * @returns {Promise<T>}
 */
export async function withProgress(title, work) {
  const began = Date.now();
  const seconds = () => `${Math.round((Date.now() - began) / 1000)} s`;
  if (!process.stdout.isTTY) {
    console.log(`${title} ...`);
    return work();
  }
  const draw = () => process.stdout.write(`\r${title} ... ${seconds()}`);
  draw();
  const clock = setInterval(draw, 1000);
  try {
    return await work();
  } finally {
    clearInterval(clock);
    process.stdout.write(`\r${title} ... ${seconds()}\n`);
  }
}
