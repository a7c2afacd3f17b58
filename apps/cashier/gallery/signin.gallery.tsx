/*
 * Shows the login screen as one full-window page, with opensSignup off.
 */
import { LoginScreen } from '../session/signin/LoginScreen';
import type { GalleryPage } from './pages';

export const pages: GalleryPage[] = [
  { title: 'Sign in', full: true, render: () => <LoginScreen opensSignup={false} /> },
];
