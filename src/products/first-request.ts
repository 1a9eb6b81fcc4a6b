import { rootTaxonomy } from './root-taxonomy';

// Nearly everybody begins on the first categories: they are asked for while the rest of the application starts.
rootTaxonomy.prepare();
