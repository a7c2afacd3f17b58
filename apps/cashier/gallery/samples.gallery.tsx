/*
 * Turns each playground sample screen into a full-window page with an empty callback.
 */
import { sampleScreens } from '../playground/screens/sampleScreens';
import type { GalleryPage } from './pages';

export const pages: GalleryPage[] = sampleScreens.map(({ title, render }) => ({
  title,
  full: true,
  render: () => render(() => {}),
}));
