import type { HostInstance } from 'react-native';

/** The page's own element: as far as fields are measured and focused, it has what the toolkit's has. */
export function focusedField(): HostInstance | null {
  const element = document.activeElement;
  return element?.matches('input, textarea') ? (element as unknown as HostInstance) : null;
}
