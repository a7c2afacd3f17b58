export function padKeyHaptic(): void {
  navigator.vibrate?.(10);
}
