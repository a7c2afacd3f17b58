/** "1:22" and "40": the minutes are read from afar, the seconds only show that it runs. */
export function clockParts(seconds: number): { main: string; rest: string } {
  const two = (value: number) => String(value).padStart(2, '0');
  const whole = Math.max(0, Math.floor(seconds));
  return {
    main: `${Math.floor(whole / 3600)}:${two(Math.floor(whole / 60) % 60)}`,
    rest: two(whole % 60),
  };
}
