import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { TenantLookup } from './tenant-lookup';

it('looks tenants up by a number whose plus sign is not encoded', () => {
  TestBed.configureTestingModule({ providers: [provideHttpClient(), provideHttpClientTesting()] });
  void TestBed.inject(TenantLookup).getDomain('+959700000003', {}, () => true);
  const { request } = TestBed.inject(HttpTestingController).expectOne(() => true);
  expect(request.urlWithParams).toContain('getDamainName?phoneno=+959700000003&appId=');
});
