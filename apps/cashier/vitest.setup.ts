import 'fake-indexeddb/auto';
import { afterEach, vi } from 'vitest';
import { hydrateFastStorage } from './api/storage/fastStorage';

// No font ever arrives without a browser that draws.
vi.mock('./platform/fonts', () => ({ useFontsReady: () => true }));

afterEach(async () => {
  // Most tests draw nothing, and the library takes longer to load than they take to run.
  if (globalThis.document?.body.hasChildNodes()) (await import('@testing-library/react')).cleanup();
});

// As the entry does before it starts anything.
await hydrateFastStorage();
