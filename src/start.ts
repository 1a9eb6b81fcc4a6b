/*
 * Runs three modules for their side effects, in this order, before it starts the application,
 * which gets main as a dynamic import.
 */
import './app/older-browsers';
import './products/first-request';
import './products/first-page';
import { start } from './app/application';

void start(() => import('./main'));
