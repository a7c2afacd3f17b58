import 'fake-indexeddb/auto';
import { cleanup } from '@testing-library/react';
import { afterEach, vi } from 'vitest';
import { hydrateFastStorage } from './api/storage/fastStorage';

// No font ever arrives without a browser that draws.
vi.mock('expo-font', () => ({
  useFonts: () => [true, null],
  loadAsync: async () => {},
  isLoaded: () => true,
}));

afterEach(cleanup);

// As the entry does before it starts anything.
await hydrateFastStorage();
