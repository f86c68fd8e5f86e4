import { Component, computed, inject, input, ViewEncapsulation } from '@angular/core';
import { Browser } from '@/platform/browser';
import { Global } from '@/providers/global';

/**
 * HTML of the learning site, the only markup from outside that the app shows. Angular's sanitizer takes out whatever
 * could run, and a link opens in the phone's browser, never in the app's place.
 */
@Component({
  selector: 'app-site-html',
  template: '',
  styles: `
    app-site-html {
      display: block;
      contain: content;
      overflow-x: auto;
      overflow-wrap: break-word;
    }

    app-site-html > :first-child {
      margin-top: 0;
    }

    app-site-html > :last-child {
      margin-bottom: 0;
    }

    app-site-html :is(h1, h2, h3) {
      font-size: var(--app-text-l);
      font-weight: 600;
    }

    app-site-html :is(h4, h5, h6) {
      font-size: 1rem;
      font-weight: 600;
    }

    app-site-html :is(img, video) {
      max-width: 100%;
      height: auto;
    }
  `,
  // The markup is not the template's.
  encapsulation: ViewEncapsulation.None,
  host: { class: 'uni', '[innerHTML]': 'markup()', '(click)': 'follow($event)' },
})
export class SiteHtml {
  private readonly browser = inject(Browser);
  private readonly site = inject(Global).elearningAddress;

  readonly html = input.required<string>();

  /** Pictures and videos may be named as they lie on the site: its address is missing there. */
  protected readonly markup = computed(() => {
    const { body } = new DOMParser().parseFromString(this.html(), 'text/html');
    for (const name of ['src', 'poster'])
      for (const element of body.querySelectorAll(`[${name}]`)) {
        const address = element.getAttribute(name)!;
        if (URL.canParse(address, this.site)) element.setAttribute(name, new URL(address, this.site).href);
      }
    // Further sizes of a picture are named there too; one is enough.
    for (const element of body.querySelectorAll('[srcset]')) element.removeAttribute('srcset');
    return body.innerHTML;
  });

  protected follow(event: Event) {
    const href = (event.target as Element).closest('[href]')?.getAttribute('href');
    if (typeof href !== 'string') return;
    event.preventDefault();
    if (URL.canParse(href, this.site)) this.browser.open(new URL(href, this.site).href);
  }
}
