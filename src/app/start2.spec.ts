import { TestBed } from '@angular/core/testing';
import { page } from 'vitest/browser';
import { appConfig } from '@/app/app.config';
import { MyApp } from '@/app/my-app';

describe('start', () => {
  it('draws', async () => {
    TestBed.configureTestingModule({ providers: [appConfig.providers] });
    const app = TestBed.createComponent(MyApp);
    document.body.append(app.nativeElement);
    await app.whenStable();
    await expect.element(page.elementLocator(app.nativeElement)).toBeInTheDocument();
    expect(localStorage.getItem('x')).toBeNull();
    localStorage.setItem('x', '1');
  });
});
