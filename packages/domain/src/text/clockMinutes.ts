/** "7:30" or "07:30" as minutes of the day; what follows the minutes ("07:30:00") doesn't matter. */
export function clockMinutes(text: string | null | undefined): number | null {
  const [, hours, minutes] = /^(\d{1,2}):(\d{2})/.exec(text ?? '') ?? [];
  if (hours === undefined || Number(hours) > 23 || Number(minutes) > 59) return null;
  return Number(hours) * 60 + Number(minutes);
}
