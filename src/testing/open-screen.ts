import { HttpBackend } from '@angular/common/http';
import type { EnvironmentProviders, Provider } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { page } from 'vitest/browser';
import { appConfig } from '@/app/app.config';
import { MyApp } from '@/app/my-app';
import type { ScreenName, ScreenParams } from '@/app/screens';
import { StartUp } from '@/app/start-up';
import { LiveEvents } from '@/platform/network/live-events';
import { FetchMapScript } from '@/providers/places/map-service';
import { afterglow } from '@/providers/screens/late-taps';
import { Navigation } from '@/providers/screens/navigation';
import { Session } from '@/providers/session/session';
import type { UserData } from '@/records/account/session';
import { signedIn } from '@sandbox/company/access/sign-in';
import { employee } from '@sandbox/company/people';
import { mapService } from '@sandbox/engine/map-service';
import { Sandbox } from '@sandbox/sandbox';
import { databaseInMemory } from './database-in-memory';
import { SandboxBackend } from './sandbox-backend';
import { sandboxLiveEvents } from './sandbox-live-events';
import { showPicturesOf } from './sandbox-pictures';

export { administrator, employee, officer } from '@sandbox/company/people';

interface Circumstances {
  /** Who is signed in: the employee, unless told otherwise. */
  as?: number;
  /** What is otherwise with the servers. */
  prepare?: (server: Sandbox) => void;
  /** Phone services and others that behave as the test needs. */
  providers?: (Provider | EnvironmentProviders)[];
}

/** Opens one screen of the real app for a signed-in user, on servers of its own. */
export async function openScreen<N extends ScreenName>(
  name: N,
  params?: ScreenParams<N>,
  { as = employee, ...circumstances }: Circumstances = {},
) {
  const { server } = await drawApp(circumstances);
  await signIn(server, as);
  await TestBed.inject(Navigation).setRoot(name, params);
  return { page, server };
}

/** Starts the whole app as the phone does, from what is stored: nothing, unless the test has stored something. */
export async function startApp(circumstances: Circumstances = {}) {
  const { server } = await drawApp(circumstances);
  await TestBed.inject(StartUp).run();
  return { page, server };
}

export async function signIn(server: Sandbox, as: number): Promise<void> {
  const user = { ...signedIn(server, server.company.person(as)!), email: '', domain: 'demo' };
  await TestBed.inject(Session).signIn(user satisfies UserData);
}

/** Draws the app without any screen. */
export async function drawApp({ prepare, providers = [] }: Omit<Circumstances, 'as'>) {
  const server = new Sandbox();
  prepare?.(server);
  showPicturesOf(server);
  const backend = new SandboxBackend(server);
  onTestFinished(() => expect(backend.unsaid, 'changes that are not sent as such').toEqual([]));
  TestBed.configureTestingModule({
    providers: [
      appConfig.providers,
      databaseInMemory,
      // A test's next press waits for nobody.
      { provide: afterglow, useValue: 0 },
      { provide: FetchMapScript, useValue: async () => mapService() },
      { provide: HttpBackend, useValue: backend },
      { provide: LiveEvents, useValue: sandboxLiveEvents(server) },
      providers,
    ],
  });
  const app = TestBed.createComponent(MyApp);
  document.body.append(app.nativeElement);
  await app.whenStable();
  return { server };
}
