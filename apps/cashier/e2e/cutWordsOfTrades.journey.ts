import { wholeWordsJourney } from './wholeWords';

// Each trade with the settings that only it has.
wholeWordsJourney('EN', 'Barber Serambi', 'Hendra', 'petugas', 'booking', 'queue');
wholeWordsJourney('EN', 'Senja Biliar & Karaoke', 'Tigor', 'rental');
wholeWordsJourney('ID', 'Toko Serambi', 'Dewi', 'features');
wholeWordsJourney('EN', 'Cuci Melati', 'Sri', 'features');
wholeWordsJourney('ID', 'Studio Gerak', 'Ratih', 'features');
