import 'fake-indexeddb/auto';
import environment from '../../vitest.environment';

/** The till's modules look for a browser as soon as they are loaded: call this before. */
export async function pretendBrowser() {
  await environment.setup(globalThis, {});
}
