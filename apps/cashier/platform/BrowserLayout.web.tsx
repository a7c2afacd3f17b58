/*
 * Hands its children through as they are, since browsers need no wrapper here.
 */
import type { ReactNode } from 'react';

export const BrowserLayout = ({ children }: { children: ReactNode }) => children;
