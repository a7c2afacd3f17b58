import { cleanup } from '@testing-library/react';
import { afterEach, vi } from 'vitest';

// No font ever arrives without a browser that draws.
vi.mock('expo-font', () => ({
  useFonts: () => [true, null],
  loadAsync: async () => {},
  isLoaded: () => true,
}));

afterEach(cleanup);
