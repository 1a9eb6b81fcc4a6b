export type { Section } from './section';
export { SectionPage } from './section-page';
export { SectionStep, step } from './section-step';
export { Sections } from './sections';
