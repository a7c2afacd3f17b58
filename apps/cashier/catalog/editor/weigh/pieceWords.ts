/** For fish and poultry, for fruit, and for eggs. They stay as they are in every language, as "kg" does. */
export const PIECE_WORDS = ['ekor', 'buah', 'butir'];
