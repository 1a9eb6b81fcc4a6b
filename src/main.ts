import './products/first-request';
import './app/account';
import './products';
import { start } from './app/application';

void start();
