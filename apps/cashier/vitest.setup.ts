import 'fake-indexeddb/auto';
import { afterEach, vi } from 'vitest';
import { hydrateFastStorage } from './api/storage/fastStorage';

/** A busy machine may take its time; what never comes still fails. */
const PATIENCE_MS = 10_000;
vi.setConfig({ testTimeout: 3 * PATIENCE_MS });
const { waitFor } = vi;
vi.waitFor = (callback, options = PATIENCE_MS) => waitFor(callback, options);

// No font ever arrives without a browser that draws.
vi.mock('./platform/fonts', () => ({ useFontsReady: () => true }));

// Only tests that draw load the library, which takes longer than most of the others run.
vi.mock('@testing-library/react', async (load) => {
  const library = await load<typeof import('@testing-library/react')>();
  library.configure({ asyncUtilTimeout: 10_000 });
  afterEach(library.cleanup);
  return library;
});

// As the entry does before it starts anything.
await hydrateFastStorage();
