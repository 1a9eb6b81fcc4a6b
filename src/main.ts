// The features. They come once the first screen stands, or earlier for whoever asks for one of them.
import './orders';
import './meetings';
import './snapshot';
import './products';
import './cart';
import './counts';
import './leads';
import './customers';
import './sales';
import './savings';
import './activities';
import './plans';
import './pipeline';
import './information';
import './suppliers';
import './alerts';
import './assets';
