/** A browser begins with vibrating, where phones begin with waiting. Tablets and computers have nothing that vibrates. */
export function vibrate([_wait, ...pattern]: readonly number[]) {
  navigator.vibrate?.(pattern);
}
