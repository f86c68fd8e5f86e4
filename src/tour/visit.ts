import { type Injector, runInInjectionContext } from '@angular/core';
import type { World } from '@sandbox/company/world';
import type { ScreenName } from '@/app/screens';
import { Navigation } from '@/providers/screens/navigation';
import type { Row } from '@/tour/row';

/** Opens a screen as its row says. One that lies over the stack is not waited for: that would last until it closes. */
export async function visit(name: ScreenName, row: Row, world: World, injector: Injector): Promise<void> {
  await runInInjectionContext(injector, () => row.before?.(world));
  const navigation = injector.get(Navigation);
  const params = row.params?.(world);
  const ways = {
    root: () => navigation.setRoot(name, params),
    stack: () => navigation.push(name, params),
    dialog: () => void navigation.dialog(name, params),
    modal: () => void navigation.modal(name, params),
    menu: () => void navigation.menu(name, pressInTitleBar(), params),
  };
  await ways[row.how ?? 'stack']();
}

function pressInTitleBar(): Event {
  const press = new Event('tour');
  [...document.querySelectorAll('ion-nav ion-header ion-button')].at(-1)?.dispatchEvent(press);
  return press;
}
