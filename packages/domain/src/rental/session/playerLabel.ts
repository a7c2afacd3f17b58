/** What a player is called who has told no name. */
export const playerLabel = (number: number): string => `Pemain ${number}`;

/** The third to come is "Pemain 3". Some may have gone to other tables, so that number can be somebody's. */
export function newPlayerLabel(players: readonly { label: string }[]): string {
  let number = players.length + 1;
  while (players.some(({ label }) => label === playerLabel(number))) number++;
  return playerLabel(number);
}
