export class LoadTimeout extends Error {
  override name = 'LoadTimeout';
  readonly code = 'load_timeout';

  constructor() {
    super('load_timeout');
  }
}

/** For reads only: a write that took too long may still have happened. */
export function withTimeout<T>(operation: Promise<T>, ms?: number): Promise<T> {
  if (!ms) return operation;
  return new Promise<T>((resolve, reject) => {
    const timer = setTimeout(() => reject(new LoadTimeout()), ms);
    operation.then(resolve, reject).finally(() => clearTimeout(timer));
  });
}
