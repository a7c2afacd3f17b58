/** Android pastes into its own text fields alone. */
export const PasteSpot = () => null;
