/** The result, or what `late` gives when it doesn't come in time. The operation itself goes on. */
export async function inTime<T>(operation: Promise<T>, ms: number, late: () => T | Promise<T>): Promise<T> {
  let timer: NodeJS.Timeout | undefined;
  const isLate = new Promise<void>((tell) => {
    timer = setTimeout(tell, ms);
  });
  try {
    return await Promise.race([operation, isLate.then(late)]);
  } finally {
    clearTimeout(timer);
  }
}
