/*
 * Tells whether the device is online, whether the server answers and whether the session there has
 * ended. getNetworkStatus asks in that order and stops at the first no, so being offline costs no
 * request and an unreachable server never makes a session look expired.
 */
import { device } from '../../device/device';
import { serverRoots } from '../request/server-roots';
import { sessionLink } from '../request/session-link';
import { send } from '../request/transport';

export interface Connection {
  /** In the platform's words. */
  readonly type: string;
  readonly isOnline: boolean;
}

export interface NetworkStatus {
  readonly connection: Connection;
  readonly isTorvekApiAvailable: boolean;
  readonly isSessionExpired: boolean;
}

/** Asks quickly and silently; an answer that takes longer counts as none. */
async function probe(operation: string): Promise<any> {
  const url = serverRoots.samRoot + operation;
  const { text } = await send({ url, method: 'POST', params: {}, timeout: 2000 });
  try {
    return JSON.parse(text);
  } catch {
    // Text that isn't JSON counts as no answer, too.
    return null;
  }
}

// What nobody uses of these isn't delivered.

export const isOnline = () => device.network.isOnline;

export const getConnection = (): Connection => ({ type: device.network.type, isOnline: isOnline() });

/**
 * Any truthy JSON will do: {} means that the server is there, whatever it says.
 */
export const isTorvekApiAvailable = async () => !!(await probe('authentication.isAvailable'));

/** Without an answer the session counts as alive. */
export async function isSessionExpired() {
  const reply = await probe('tqMobileLog.checkStatus');
  if (!reply) return false;
  if (!reply.success) return true;
  // Only an explicit logged_in that is falsy ends the session; { success: true } without a user
  // doesn't.
  return !!reply.user && 'logged_in' in reply.user && !reply.user.logged_in;
}

export async function getNetworkStatus(): Promise<NetworkStatus> {
  // Read before the first await, so it describes the moment of the call.
  const isSignedIn = sessionLink().person !== null;
  const connection = getConnection();
  const isAvailable = connection.isOnline && (await isTorvekApiAvailable());
  const isExpired = isAvailable && isSignedIn && (await isSessionExpired());
  return { connection, isTorvekApiAvailable: isAvailable, isSessionExpired: isExpired };
}
