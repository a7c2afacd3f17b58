/** The result, or what `late` gives when it doesn't come in time. The operation itself goes on. */
export function inTime<T>(operation: Promise<T>, ms: number, late: () => T): Promise<T> {
  return new Promise((resolve, reject) => {
    const timer = setTimeout(() => {
      try {
        resolve(late());
      } catch (error) {
        reject(error);
      }
    }, ms);
    operation.then(resolve, reject).finally(() => clearTimeout(timer));
  });
}
