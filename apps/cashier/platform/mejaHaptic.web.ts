export function mejaHaptic(kind: 'light' | 'success'): void {
  navigator.vibrate?.(kind === 'success' ? [15, 60, 15] : 10);
}
