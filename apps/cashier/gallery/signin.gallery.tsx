import { SignIn } from '../session/signin/SignIn';
import type { GalleryPage } from './pages';

export const pages: GalleryPage[] = [
  { title: 'Sign in', full: true, render: () => <SignIn opensSignup={false} /> },
];
