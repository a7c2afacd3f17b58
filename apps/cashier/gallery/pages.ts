import type { ReactNode } from 'react';

export interface GalleryPage {
  title: string;
  /** Fills the window, such as a shell; else the page scrolls and has a margin. */
  full?: boolean;
  render: () => ReactNode;
}

interface GalleryModules {
  keys: () => string[];
  (name: string): { pages: GalleryPage[] };
}

const modules: GalleryModules = require.context('.', false, /\.gallery\.tsx$/);

/** A new `x.gallery.tsx` in this folder needs no registration. */
export const sections = modules.keys().map((file) => ({
  name: file.replace(/^\.\/|\.gallery\.tsx$/g, ''),
  pages: modules(file).pages,
}));

export const findPage = (title: string) =>
  sections.flatMap((section) => section.pages).find((page) => page.title === title);
