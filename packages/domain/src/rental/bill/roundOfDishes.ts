/** The round that brings the food of a package, by the event that began its time: till and server call it the same. */
export const roundOfDishes = (startEventId: string): string => `${startEventId}:dishes`;

export const isRoundOfDishes = (round: string): boolean => round.endsWith(roundOfDishes(''));
